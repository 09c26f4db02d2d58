import { mayBeName } from '../script/characterCue'

const small = /\p{Ll}/u
const wordsInCapitals = /\p{Lu}[\p{Lu}\p{M}-]+(?: \p{Lu}[\p{Lu}\p{M}-]+)*/gu
const sentenceEnd = /(?:^[-•*·]?|[.!?:;–—])$/
/** "34", "30s", "mid-20s", "Anfang 30" */
const years = String.raw`(?:(?:early|mid|late|anfang|mitte|ende)[- ])?\d{1,2}s?`
const age = new RegExp(String.raw`^,? \(?${years}\b`, 'i')
/** What the name does, or something of theirs; "COLA logo" does nothing. */
const deed = /^(?:,| \(|['’]s | (?!logo\b|pack ?shot\b)\p{Ll})/u
/** What is heard or read comes behind it: "SFX: BELLS ring". */
const label = /(?:^|[^\p{L}])(?:geräusche?|logo|musi[ck]|sfx|sounds?|super|text|tit(?:el|le)|ton|vfx):$/iu
/** In German the name often stands behind: "Zwischen zwei alten Männern sitzt EBBA". Things rarely do that. */
const doing = /\s(?:hockt|kniet|lehnt|rennt|schläft|sits|sitzt|stands|steht|tanzt|waits|wartet)$/
const joining = new RegExp(String.raw`^(?:,? \(?${years}\)?)?(?:,|,? (?:and|und)| &)$`, 'i')

/** What scripts write in capitals for camera, sound and picture. It may do something, too: "MUSIC swells." */
const things = new Set([
  'BILD',
  'CAMERA',
  'CLOSE',
  'CLOSE-UP',
  'DETAIL',
  'EXTREME',
  'GROSS',
  'KAMERA',
  'LICHT',
  'LIGHT',
  'LIGHTS',
  'LOGO',
  'MUSIC',
  'MUSIK',
  'NAH',
  'PACKSHOT',
  'PRODUCT',
  'PRODUKT',
  'SFX',
  'SOUND',
  'TEXT',
  'TITEL',
  'TON',
  'TOTALE',
  'VFX',
  'WIDE',
])

function namesInLine(line: string): string[] {
  const names: string[] = []
  let endOfLast = -1
  for (const match of line.matchAll(wordsInCapitals)) {
    const [name] = match
    const end = match.index + name.length
    const after = line.slice(end)
    const isJoined = endOfLast >= 0 && joining.test(line.slice(endOfLast, match.index).trimEnd())
    const before = line.slice(0, match.index).trimEnd()
    const opensSentence = sentenceEnd.test(before) && !label.test(before)
    if (!age.test(after) && !isJoined && !doing.test(before) && !(opensSentence && deed.test(after))) continue
    names.push(name)
    endOfLast = end
  }
  return names
}

/**
 * Who acts in these lines without a word. Scripts write props and noises in capitals, too, so a name counts only where
 * it opens a sentence, joins another, has an age or follows what somebody does: "EBBA and TOM sit between two old men", "At the
 * door KARL (70)", "Am Fenster steht UTE".
 */
export function actingNames(lines: readonly string[]): string[] {
  const found = lines.filter((line) => small.test(line)).flatMap(namesInLine)
  return [...new Set(found)].filter(
    (name) => name.length > 2 && mayBeName(name) && !name.split(' ').some((word) => things.has(word)),
  )
}
