import { nameKey } from '@/shared/utils/shape'

/** Words for people alone: a "Leiter" is a ladder, too, a "cutter" a flag and a "pilot" a stabilizer. */
const peopleWords = [
  /(mann|frau|assistent|assistenz|assistant|operator|beleuchter|tonmeister|techniker|regisseur|requisiteur|operateur|schauspieler|darsteller)([:*]?in)?$/,
  /(fotograf|videograf|kostümbildner|maskenbildner|szenenbildner|aufnahmeleiter|produktionsleiter)([:*]?in)?$/,
  /(photographer|videographer|recordist|wrangler|stylist|puller|(fokus|schärfen)zieher|clapper loader|drone pilot|drohnenpilot)([:*]?in)?$/,
  /((aufnahme|produktions)leitung|technician|(voice[- ]?over|make[- ]?up) artist|motion designer(in)?)$/,
  /^(colou?rist|producer|produzent|editor|visagist|elektriker|sprecher|moderator)([:*]?in)?$/,
  /((kamera|film|dreh|ton|licht|eb|camera|film|sound|lighting)[- ]?(team|crew)|\sop)$/,
  /^(assist(ent|enz|ant)|techniker|operator|helfer|praktikant)([:*]?in)? (licht|kamera|ton|bühne|regie|produktion|maske|requisite|kostüm|grip|lighting|camera|sound)$/,
  /^(dop|dp|dit|regie|ka|([12](\.|st|nd)? ?|first |second )(ac|ad|ka|al|ra|ta))$/,
]

/** What follows is what somebody brings, where, or for how long: "Kameramann mit Kamera", "Dreh in Kiel", "Schnitt 3 Tage". */
const addition =
  /\s*[,(+&\n]|\s(?:mit|inkl\.?|inklusive|samt|und|im|in|am|auf|bei|für|de[rs]|vo[mn]|with|incl\.?|including|and|at|on|for)\s|\s\d+(?:[.,]\d+)? ?(?:tage?|days?|std\.?|stunden?|h|hours?)$/

/** How many or how long, said first: "2 Tage 2nd AC", "Two days of a gaffer", "3 Drehtage". The number of "2. AC" is none. */
const amount =
  /^(?:\d+(?:[.,]\d+)?|one|two|three|einen?|zwei|drei)(?: ?[x×])? +(?:(?:tage?|days?|std\.?|stunden?|h|hours?) +(?:of +)?(?:an? +|eine[rs] +)?)?/

/** What is paid, said first: "Tagessatz 2nd AC". */
const rate = /^(?:tagess[aä]tze?|day rates?) (?:(?:für|of|for) )?(?:an? |einen? )?/
/** How long, said last: "Gaffer, 2 days". */
const duration =
  /[\s,(]+(?:\d+(?:[.,]\d+)?|one|two|three|einen?|zwei|drei) ?(?:tage?|days?|std\.?|stunden?|h|hours?)\)?$/

/** The ways to read a text as the name of somebody or of work: as it stands, and without how long that takes. */
export function workIn(text: string): { name: string; work: string }[] {
  const written = nameKey(text)
  const bare = written.replace(rate, '').replace(amount, '').replace(duration, '')
  return [written, written.replace(amount, ''), bare].map((name) => ({
    name,
    work: name.split(addition)[0] ?? '',
  }))
}

/** Whether a text is somebody of the crew, as people write it: "2. Kameraassistentin", "2. KA", "Assistent Licht". */
export const namesPerson = (text: string): boolean =>
  workIn(text).some(({ work }) => peopleWords.some((words) => words.test(work)))
