/*
 * Asks a real server for the page to which a store link leads, the way a browser would. The server
 * is given a token and the requests carry none, so what answers with OK is open to anybody. Each
 * test starts its own server in the folder of its class, and the server is gone before Dispose
 * deletes that folder.
 */
using System.Net;

namespace Game.Tests.ServicesOfTheGame;

public sealed class StorePageTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-store-").FullName;
    private readonly HttpClient _browser = new(new SocketsHttpHandler { UseProxy = false });

    public void Dispose()
    {
        _browser.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>
    /// The best language that the page has wins: French at 0.9 is passed over for Arabic at 0.5.
    /// With no usable language it is English. The header is added without validation because the
    /// last case is malformed, and the text is decoded so that character references compare like
    /// plain letters.
    /// </summary>
    [Theory]
    [InlineData("de-AT,de;q=0.9,en;q=0.8", "lang=\"de\" dir=\"ltr\"", "unter dem Meer")]
    [InlineData("fr;q=0.9, ar;q=0.5, en;q=0.1", "lang=\"ar\" dir=\"rtl\"", "تحت البحر")]
    [InlineData("fr", "lang=\"en\" dir=\"ltr\"", "under the sea")]
    [InlineData("", "lang=\"en\" dir=\"ltr\"", "costs nothing")]
    [InlineData(";;q=x,<", "lang=\"en\" dir=\"ltr\"", "under the sea")]
    public async Task It_speaks_the_browsers_language(string languages, string page, string text)
    {
        using var server = new TestServer(_folder, token: "secret");
        using var request = new HttpRequestMessage(HttpMethod.Get, $"{server.Address}/click/merfolk?pid=roomfolk&c=icon&sub1=");
        request.Headers.TryAddWithoutValidation("Accept-Language", languages);
        using var response = await _browser.SendAsync(request, TestContext.Current.CancellationToken);
        var shown = WebUtility.HtmlDecode(await response.Content.ReadAsStringAsync(TestContext.Current.CancellationToken));
        Assert.Contains(page, shown);
        Assert.Contains(text, shown);
    }

    [Fact]
    public void Its_pictures_need_no_token_and_nothing_else_is_to_be_had_there()
    {
        using var server = new TestServer(_folder, token: "secret");
        foreach (var (path, answer) in new[]
        {
            ("/click/merfolk/top_image", HttpStatusCode.OK),
            ("/click/merfolk/icon", HttpStatusCode.OK),
            ("/click/merfolk/id", HttpStatusCode.NotFound),
            ("/click/merfolk/..%2f..%2ftree.json", HttpStatusCode.NotFound),
            ("/click/no-such-game", HttpStatusCode.NotFound),
            ("/click/%3Cscript%3E", HttpStatusCode.NotFound),
            ("/crossmarketing/merfolk-icon.png", HttpStatusCode.Unauthorized),
        })
        {
            // The path stands on both sides only so that a failure names it.
            Assert.Equal((path, answer), (path, server.Ask("GET", path)));
        }
    }
}
