using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Game.Tests.ServicesOfTheGame;

public sealed class CertificateTests : ServicesPlay
{
    [Theory]
    [InlineData("localhost", -2, "has expired")]
    [InlineData("example.org", 2, "is for another name")]
    [InlineData("localhost", 2, "does not know who has issued")]
    public void A_refused_certificate_is_told_with_its_reason(string name, int days, string reason)
    {
        using var key = RSA.Create(2048);
        var request = new CertificateRequest($"CN={name}", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
        var names = new SubjectAlternativeNameBuilder();
        names.AddDnsName(name);
        request.CertificateExtensions.Add(names.Build());
        using var made = request.CreateSelfSigned(DateTimeOffset.Now.AddDays(-3), DateTimeOffset.Now.AddDays(days));
        // Windows shows only what came out of a file.
        using var certificate = X509CertificateLoader.LoadPkcs12(made.Export(X509ContentType.Pkcs12), null);
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        _ = Task.Run(() => Greet(listener, certificate), TestContext.Current.CancellationToken);

        var address = $"https://localhost:{((IPEndPoint)listener.LocalEndpoint).Port}";
        var heard = Complaints.Expect(address);
        Set($$"""{ "server": "{{address}}" }""");
        Start();
        Await(() => heard.Count > 0);
        Assert.Contains(reason, Assert.Single(heard));
    }

    private static async Task Greet(TcpListener listener, X509Certificate2 certificate)
    {
        while (true)
        {
            using var client = await listener.AcceptTcpClientAsync();
            try
            {
                await using var stream = new SslStream(client.GetStream());
                await stream.AuthenticateAsServerAsync(certificate);
                await stream.ReadExactlyAsync(new byte[1]);
            }
            catch (Exception error) when (error is IOException or System.Security.Authentication.AuthenticationException)
            {
                // The game has hung up.
            }
        }
    }
}
