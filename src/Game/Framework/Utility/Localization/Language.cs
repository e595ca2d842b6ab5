namespace LanguageLocalization.Core;

/// <summary>The languages of the family's games. Saves and the order of the text files hold on to their numbers.</summary>
public enum Language
{
    English = 0,
    German = 1,
    Spanish = 2,
    Russian = 3,
    Japanese = 4,
    Korean = 5,
    ChineseSimplified = 6,
    ChineseTraditional = 7,
    Arabic = 8,
    Danish = 9,
    Dutch = 10,
    Finnish = 11,
    French = 12,
    Hebrew = 13,
    Indonesian = 14,
    Italian = 15,
    Norwegian = 16,
    Portuguese = 17,
    Romanian = 18,
    Swedish = 19,
    Turkish = 20,
}
