import { nameKey } from '@/shared/utils/shape'
import { crewRolesByDepartment } from './crewRoles'

const usualRoles = new Set(
  Object.values(crewRolesByDepartment)
    .flat()
    .flatMap(([english, german]) => [nameKey(english), nameKey(german)]),
)
/** Words for people alone: a "Leiter" is a ladder, too, a "cutter" a flag and a "pilot" a stabilizer. */
const peopleWords = [
  /(mann|frau|assistent|assistenz|assistant|operator|beleuchter|tonmeister|techniker|regisseur|requisiteur)([:*]?in)?$/,
  /(fotograf|videograf|kostümbildner|maskenbildner|szenenbildner|aufnahmeleiter|produktionsleiter)([:*]?in)?$/,
  /(photographer|videographer|recordist|wrangler|stylist|puller|(fokus|schärfen)zieher|clapper loader|drone pilot|drohnenpilot)([:*]?in)?$/,
  /^(colou?rist|producer|produzent|editor|visagist|elektriker|sprecher|moderator)([:*]?in)?$/,
  /((kamera|film|dreh|ton|licht|eb|camera|film|sound|lighting)[- ]?(team|crew)|\sop)$/,
  /^(dop|dp|dit|regie|([12](\.|st|nd)?|first|second) (ac|ad))$/,
]
/** What people are paid for, whoever it is: "Drehtag", "Überstunden", "Livestream". An editing suite and an encoder are gear. */
const workWords = [
  /^((tages)?gagen?|((halber?|half) )?((dreh|arbeits|vorbereitungs)tage?|(shooting|working|prep)? ?days?)|day rates?)(\s|$)/,
  /^(überstunden?|overtime|arbeitszeit|stunden?|hours?|(nacht|samstags|sonntags|feiertags)(zuschlag|zuschläge|arbeit))(\s|$)/,
  /^((video|film|fein|roh)?schnitt|(video |film )?editing|farbkorrektur|colou?r (grading|correction)|tonmischung|sound ?design)$/,
  /^(post-?produktion|post-?production|animation|motion design|konzept(ion)?|moderation|voice-?over|data (handling|wrangling))$/,
  /(reportage|fotografie|photography|shooting|photo ?shoot)(\s(ganz|halb|full|half|of\s).*)?$/,
  /^(live[- ]?(stream(ing)?|übertragung)|streaming|\S*(dreh|aufzeichnung|mitschnitt)|interviews?|after ?movie|((event|image|messe|werbe)-?|event )(film|video))$/,
  /^((wedding|corporate|brand|promo|music|product|social media) (film|video)s?|film(ing| shoot)|(video|cinemato)graphy)$/,
  /^((bild|foto)(auswahl|bearbeitung|retusche)|retusche|(photo |image )?(retouching|editing))$/,
  /^((foto|hochzeits)(album|buch)|photo ?(album|book)|(foto)?abzüge|prints|online[- ]?(galerie|gallery))$/,
  // What a producer sells beside people: fees, rights, and days on which the weather doesn't play along.
  /^((produktions|regie)?honorare?|(production|agency|director.?s|creative) fees?|casting|packshots?)(\s|$)/,
  /^((nutzungs|musik|verwertungs)rechte?|(nutzungs|musik)?lizenz(en)?|buy-?outs?|(usage|music) (rights?|licen[cs]es?|fees?))(\s|$)/,
  /^((schlecht)?wetter(risiko)?tage?|weather days?|(ausfall|stornierungs)(honorare?|pauschalen?)|cancell?ation fees?)(\s|$)/,
  /^(dienstleistung(en)?|services?|(tages|stunden)s[aä]tze?|beratung|consulting|(film|video)-?(produktion|production))$/,
  /^((film|bild|ton|luft|drohnen)aufnahmen|motiv(besichtigung|suche)|(tech(nical)? )?recce|(location )?scouting)$/,
]

/** What follows is what somebody brings, where, or for how long: "Kameramann mit Kamera", "Dreh in Kiel", "Schnitt 3 Tage". */
const addition =
  /\s*[,(+&\n]|\s(?:mit|inkl\.?|inklusive|samt|und|im|in|am|auf|bei|für|de[rs]|vo[mn]|with|incl\.?|including|and|at|on|for)\s|\s\d+(?:[.,]\d+)? ?(?:tage?|days?|std\.?|stunden?|h|hours?)$/

/** How many or how long, said first: "2 Tage 2nd AC", "Two days of a gaffer", "3 Drehtage". The number of "2. AC" is none. */
const amount =
  /^(?:\d+(?:[.,]\d+)?|one|two|three|einen?|zwei|drei)(?: ?[x×])? +(?:(?:tage?|days?|std\.?|stunden?|h|hours?) +(?:of +)?(?:an? +|eine[rs] +)?)?/

function namesRoleOrWork(text: string): boolean {
  const [work = ''] = text.split(addition)
  return usualRoles.has(text) || [...peopleWords, ...workWords].some((words) => words.test(work))
}

/** Whether a text is somebody's work, as people write it: "2. Kameraassistentin", "Überstunden". Gear is none. */
export function namesWork(text: string): boolean {
  const role = nameKey(text)
  return namesRoleOrWork(role) || namesRoleOrWork(role.replace(amount, ''))
}
