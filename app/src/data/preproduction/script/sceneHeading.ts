export interface SceneHeading {
  /** The number as printed at the margin; empty where the script isn't numbered. */
  scene_number: string
  heading: string
  setting: string
  time_of_day: string
}

// "5/12", "5:12" and "S1E5/12" name the episode, too.
const episode = String.raw`(?:(?:S\d{1,2}\s?)?E(?:P\.?)?\s?)?\d{1,3}(?:[/.:-]|\s/\s)`
const number = String.raw`(?:${episode})?(?:\d{1,4}(?:[a-z]|[A-Z]{0,3})|[A-Z]{1,2}\d{1,4}[A-Z]?)`
// "5/12-5/14 OMITTED", "12 & 13 OMITTED": scenes that went together stand in one line.
const numbers = String.raw`${number}(?:(?:\s?[-–,&+]\s?|\s(?:THRU|TO|BIS|AND|UND)\s)${number})?`
// "SZENE 12:", "BILD 12 -", "#12"
const scene = '(?:(?:SCENE|Scene|SC|Sc|SZENE|Szene|SZ|Sz|BILD|Bild)\\b\\.?\\s*|#)?'
const numbered = new RegExp(`^${scene}(${numbers})[.):]?(?:\\s+[-–—])?\\s+(.*)$`, 'u')
const numberBehind = new RegExp(`^(.*?)\\s+(${numbers})[.)]?$`, 'u')
const times =
  'TAG|NACHT|MORGEN|MORGENS|VORMITTAG|MITTAG|NACHMITTAG|ABEND|ABENDS|FRÜH|DÄMMERUNG|MORGENDÄMMERUNG|ABENDDÄMMERUNG|' +
  'DAY|NIGHT|MORNING|AFTERNOON|EVENING|DAWN|DUSK'
// Small letters begin an action line as often as a heading, unless the abbreviation has its point.
const english =
  /^(?:(?:INT|EXT|EST)\b\.?|I\.?\/E\b\.?|E\.?\/I\b\.?|(?:int|ext|est|Int|Ext|Est|INTERIOR|EXTERIOR)\.)(?=[\s/.:-]|$)/
const german = /^(?:INNEN|AUSSEN|AUßEN|I\/A|A\/I|INN|AUSS)\b\.?(?=[\s/.,:–—-]|$)/
// "Innen. Küche - Tag", "Küche, innen, Tag", "Küche innen/Tag": a sentence seldom ends with a time behind a comma or a dash.
const germanWritten = new RegExp(
  `^(?:.{2,}(?:[-–—/,]\\s*|\\s(?=\\p{L}+/)))?(?:innen|außen|aussen)\\s*[-–—/,.]\\s*(?:.*[-–—/,]\\s*)?(?:${times})\\.?$`,
  'iu',
)
const settingPart =
  /^((?:INTERIOR|EXTERIOR|INT|EXT|EST|INNEN|AUSSEN|AUßEN|INN|AUSS|I|E|A)\.?(?:\s*\/\s*(?:INT|EXT|INNEN|AUSSEN|AUßEN|I|E|A)\b\.?)?)\s*[.:/,–—-]?\s*/i
/** "KÜCHE - INNEN / TAG", "KÜCHE   INNEN/TAG": some scripts name the place first. */
const germanBehind = [
  /^(.{2,}?)\s*[-–—/,]\s*(INNEN|AUSSEN|AUßEN|INT\.?|EXT\.?)\s*[-–—/,.]\s*(\S.*)$/iu,
  new RegExp(
    `^(.{2,}?)[\\s.]\\s*\\(?(INNEN|AUSSEN|AUßEN|INT\\.?|EXT\\.?)\\s*[-–—/.,\\s]\\s*((?:${times})\\b[^)]*)\\)?$`,
    'iu',
  ),
]
/** "KÜCHE I/T", "A/N HAFEN" */
const inLetters = /^(?:([IA])\/([TN])(?=\s)|.*\s([IA])\/([TN])$)/u
const letters: Readonly<Record<string, string>> = { I: 'INNEN', A: 'AUSSEN', T: 'TAG', N: 'NACHT' }
/** "INNEN/TAG KÜCHE", "INNEN NACHT KÜCHE": no German place begins with a time, as an English "NIGHT CLUB" does. */
const timeBeforePlace = new RegExp(
  `^(?:[^\\s/]+\\s*/\\s*|(?:INNEN|AUSSEN|AUßEN)[^\\p{L}/]+)(${times})(?![\\p{L}-])(?=.*\\p{L})`,
  'iu',
)
const timeAlone = new RegExp(`^(?:${times})(?:\\s+\\d+)?(?:\\s*\\(.*\\))?$`, 'iu')
const timeAtEnd = new RegExp(`\\s(${times})$`, 'u')
// "OMITTED - MOVED TO 9" and "ENTFÄLLT (SIEHE 9)" say where it has gone.
const omitted =
  /^[([]?(?:(?:SCENE|SZENE|BILD) )?(?:OMITTED|OMIT|DELETED|ENTFÄLLT|ENTFALLEN|GESTRICHEN)[)\]]?\.?(?:\s*[-–—(,].*)?$/i
/** "FLASHBACK - INT. KITCHEN - DAY" */
const inAnotherTime =
  /^(?:FLASHBACK|FLASH ?FORWARD|DREAM(?: SEQUENCE)?|MONTAGE|RÜCKBLENDE|VOR(?:AUS)?BLENDE|TRAUM(?:SEQUENZ)?)\s*[-–—:/.]?\s+(?=(?:INT|EXT|EST|I\/E|E\/I|INNEN|AUSSEN|AUßEN|INN|AUSS)\b)/
const continued = /\s*[-–—]?\s*\((?:CONT(?:INUED|['’]?D)?\.?|FORTS(?:ETZUNG|\.)?)\)\s*$/i

export interface HeadingLine extends SceneHeading {
  isOmitted: boolean
}

/** Reads a line such as "12A INT. KITCHEN - DAY 12A"; null for a line that begins no scene. */
export function readSceneHeading(line: string): HeadingLine | null {
  let text = line
    .replace(/\s+\*+$/, '')
    .replace(/\s+/g, ' ')
    .trim()
  if (text.length < 3 || text.length > 200) return null
  let scene_number = ''
  const [, front = '', afterFront = ''] = numbered.exec(text) ?? []
  if (isHeadingText(afterFront) || isOmittedText(afterFront)) {
    scene_number = front
    text = afterFront
  }
  const [, beforeBehind = '', behind] = numberBehind.exec(text) ?? []
  // A number behind the heading is its own only if it repeats the one in front, or is all that the margin has.
  if (behind && (behind === scene_number || (!scene_number && /\s{3,}\S+$/.test(line.trimEnd())))) {
    scene_number = behind
    text = beforeBehind
  }
  text = text.replace(continued, '')
  if (omitted.test(text)) {
    return scene_number
      ? { scene_number, heading: text, setting: '', time_of_day: '', isOmitted: true }
      : null
  }
  return isHeadingText(text) ? { scene_number, ...splitHeading(text), isOmitted: false } : null
}

const isOmittedText = (text: string) => omitted.test(text.replace(numberBehind, '$1')) || omitted.test(text)
const findBehind = (text: string) => germanBehind.map((form) => form.exec(text)).find(Boolean)
const isHeadingText = (text: string) =>
  english.test(text) ||
  german.test(text) ||
  inAnotherTime.test(text) ||
  (isCapitals(text) ? !!findBehind(text) || inLetters.test(text) : germanWritten.test(text))
const isCapitals = (text: string) => !/\p{Ll}/u.test(text.replace(/ß/g, ''))

/** The parts of a heading: inside or outside, and the time of day, which mostly stands behind the last dash. */
export function splitHeading(heading: string): Omit<SceneHeading, 'scene_number'> {
  const whole = heading.trim()
  const text = whole.replace(inAnotherTime, '')
  const [place, time_of_day] = (inLetters.exec(text) ?? [])
    .slice(1)
    .flatMap((letter) => letters[letter] ?? [])
  if (place && time_of_day) return { heading: whole, setting: place, time_of_day }
  const [front = '', setting = ''] = settingPart.exec(text) ?? []
  const [, , inOrOut, timeBehind] = (!front && findBehind(text)) || []
  if (inOrOut && timeBehind) return { heading: whole, setting: inOrOut, time_of_day: timeBehind.trim() }
  const rest = text.slice(front.length)
  const parts = rest.split(/\s+[-–—]+\s+|\s*\/\s*|,\s+(?=[^,]*$)/)
  const behindDash = parts.length > 1 ? parts : []
  // More may follow, as in "NIGHT - FLASHBACK".
  const time =
    behindDash.findLast((part) => timeAlone.test(part)) ??
    timeBeforePlace.exec(text)?.[1] ??
    behindDash.at(-1) ??
    timeAtEnd.exec(rest)?.[1]
  return { heading: whole, setting: setting.replace(/\s*\/\s*/, '/'), time_of_day: (time ?? '').trim() }
}

/** What a heading may call its place: "BOOTSHAUS" in "INNEN BOOTSHAUS - NACHT" and in "BOOTSHAUS INNEN/NACHT". */
export function placesInHeading(heading: string): string[] {
  const text = heading.trim().replace(inAnotherTime, '')
  const named = findBehind(text)?.[1] ?? text.replace(settingPart, '')
  return [text, named].flatMap((part) => part.split(/\.\s+|\s+[-–—]+\s+|\s*[/,]\s*/))
}

const numberAlone = new RegExp(
  `^\\s*(?:(?:SCENE|SC|SZENE|SZ|BILD)\\b\\.?\\s*(${number})[.:]?|(${number})\\.?\\s*(?:SZENE|BILD))\\s*$`,
  'iu',
)

/** The number in a line such as "SZENE 12" or "12. BILD", which stands above the heading in some scripts. */
export const readSceneNumber = (line: string): string | undefined => {
  const [, behind, front] = numberAlone.exec(line) ?? []
  return behind ?? front
}
