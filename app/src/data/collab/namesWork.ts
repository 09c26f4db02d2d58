import { nameKey } from '@/shared/utils/shape'
import { crewRolesByDepartment } from './crewRoles'
import { namesPerson, workIn } from './namesPerson'

/** Roles whose names are gear as well. */
const gearToo = ['grip', 'kamerabühne', 'beleuchtung', 'lichtpult']
const usualRoles = new Set(
  Object.values(crewRolesByDepartment)
    .flat()
    .flatMap(([english, german]) => [nameKey(english), nameKey(german)])
    .filter((name) => !gearToo.includes(name)),
)
/** What people are paid for, whoever it is: "Drehtag", "Überstunden", "Livestream". An editing suite and an encoder are gear. */
const workWords = [
  /^((tages)?gagen?|((halber?|half) )?((dreh|arbeits|vorbereitungs)tage?|(shooting|working|prep)? ?days?(?! rate)))(\s|$)/,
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
  /^(dienstleistung(en)?|services?|(tages|stunden)s[aä]tze?|day rates?|beratung|consulting|(film|video)-?(produktion|production))$/,
  /^((film|bild|ton|luft|drohnen)aufnahmen|motiv(besichtigung|suche)|(tech(nical)? )?recce|(location )?scouting)$/,
]

/** Whether a text is somebody's work, as people write it: "2. Kameraassistentin", "Überstunden". Gear is none. */
export const namesWork = (text: string): boolean =>
  namesPerson(text) ||
  workIn(text).some(({ name, work }) => usualRoles.has(name) || workWords.some((words) => words.test(work)))
