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
  // What a producer sells beside people.
  /^((produktions|regie)?honorare?|(production|agency|director.?s|creative) fees?|casting|packshots?)(\s|$)/,
  /^(dienstleistung(en)?|services?|(tages|stunden)s[aä]tze?|day rates?|beratung|consulting|(film|video)-?(produktion|production))$/,
  /^((film|bild|ton|luft|drohnen)aufnahmen|motiv(besichtigung|suche)|(tech(nical)? )?recce|(location )?scouting)$/,
]

/** What is sold on top of the work of all: rights, and days on which the weather doesn't play along. */
const feeWords = [
  /^((nutzungs|musik|verwertungs)rechte?|(nutzungs|musik)?lizenz(en)?|buy-?outs?|(usage|music) (rights?|licen[cs]es?|fees?))(\s|$)/,
  /^((schlecht)?wetter(risiko)?tage?|weather days?|(ausfall|stornierungs)(honorare?|pauschalen?)|cancell?ation fees?)(\s|$)/,
]

const isAmong = (text: string, words: readonly RegExp[]): boolean =>
  workIn(text).some(({ work }) => words.some((one) => one.test(work)))

/** Whether a text sells days that somebody works: "2. Kameraassistentin", "Drehtag", "Schnitt". A buy-out has none. */
export const namesWorkedDays = (text: string): boolean =>
  namesPerson(text) || workIn(text).some(({ name }) => usualRoles.has(name)) || isAmong(text, workWords)

/** Whether a text is somebody's work, as people write it: "2. Kameraassistentin", "Überstunden". Gear is none. */
export const namesWork = (text: string): boolean => namesWorkedDays(text) || isAmong(text, feeWords)
