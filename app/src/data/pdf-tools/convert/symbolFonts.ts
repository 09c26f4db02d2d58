/** What the signs of "Symbol" look like, from "!" on and from "¡" on. A blank stands for what has no sign of its own. */
const symbol =
  '!∀#∃%&∋()∗+,−./0123456789:;<=>?≅ΑΒΧΔΕΦΓΗΙϑΚΛΜΝΟΠΘΡΣΤΥςΩΞΨΖ[∴]⊥_‾αβχδεφγηιϕκλμνοπθρστυϖωξψζ{|}∼'
const symbolUpper = 'ϒ′≤⁄∞ƒ♣◆♥♠↔←↑→↓°±″≥×∝∂•÷≠≡≈…|—↵ℵℑℜ℘⊗⊕∅∩∪⊃⊇⊄⊂⊆∈∉∠∇®©™∏√⋅¬∧∨⇔⇐⇑⇒⇓◊〈®©™∑'

/** The signs of fonts with pictures, which stand in lists and forms. */
const dingbats: Readonly<Record<string, string>> = {
  '(': '☎',
  l: '●',
  m: '○',
  n: '■',
  o: '□',
  p: '□',
  q: '☐',
  r: '☐',
  t: '◆',
  u: '◆',
  v: '◆',
  w: '◆',
  '\u009f': '•',
  '\u00a1': '○',
  '\u00a7': '▪',
  '\u00a8': '☐',
  '\u00ab': '★',
  '\u00b7': '•',
  '\u00d8': '▸',
  '\u00df': '←',
  '\u00e0': '→',
  '\u00e1': '↑',
  '\u00e2': '↓',
  '\u00e8': '→',
  '\u00f0': '→',
  '\u00fb': '✗',
  '\u00fc': '✓',
  '\u00fd': '☒',
  '\u00fe': '☑',
}
const secondDingbats: Readonly<Record<string, string>> = {
  O: '✗',
  P: '✓',
  Q: '☒',
  R: '☑',
  S: '☒',
  T: '☒',
  '\u00a3': '☐',
}

const isSymbolFont = (font: string) => /^(symbol|standard symbols|(wing|web|zapf\s?)dings)/i.test(font)

function readSign(sign: string, font: string): string {
  const code = sign.codePointAt(0) ?? 0
  // Files put these signs into a range that means nothing by itself.
  const isPrivate = code >= 0xf000 && code <= 0xf0ff
  if (!isPrivate && (!isSymbolFont(font) || code > 0xff)) return sign
  const own = isPrivate ? code - 0xf000 : code
  if (own <= 0x20) return ' '
  const letter = String.fromCharCode(own)
  if (/^wingdings 2/i.test(font)) return secondDingbats[letter] ?? '•'
  if (/^(wing|web|zapf)/i.test(font)) return dingbats[letter] ?? '•'
  if (own === 0xa0) return '€'
  return (own < 0x80 ? symbol[own - 0x21] : symbolUpper[own - 0xa1]) ?? '•'
}

/** Text in a font of symbols holds letters: what people see are these. */
export const readSymbols = (text: string, font: string): string =>
  /[\uf000-\uf0ff]/.test(text) || isSymbolFont(font)
    ? Array.from(text, (sign) => readSign(sign, font)).join('')
    : text

/** 'SYMBOL 97 \f "Symbol"': a field that has no other result. */
export function readSymbolField(instruction: string): string {
  const [, number = ''] = /^\s*SYMBOL\s+(0x[\da-f]+|\d+)/i.exec(instruction) ?? []
  if (!number) return ''
  const [, quoted, plain] = /\\f\s*(?:"([^"]*)"|(\S+))/i.exec(instruction) ?? []
  return readSymbols(String.fromCharCode(Number(number)), quoted ?? plain ?? '')
}
