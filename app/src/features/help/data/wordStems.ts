import { normalizeSearchText } from '@/shared/utils/searchUtils'

const shortestStem = 4
const endings = /(?:ungen|ung|ing|ern|ed|en|er|es|em|st|e|(?<!n)n|(?<!s)s|(?<!t)t)$/

/** "Ausgegeben" and "auszugeben" are "ausgeben", "gelöscht" is "löschen". */
const insertion =
  /^(ab|an|auf|aus|durch|ein|fest|her|hin|hoch|los|mit|nach|raus|rein|runter|um|vor|weg|zu|zuruck|zusammen)?(?:ge(?=\p{L}{3,}(?:t|en)$)|(?<=.)zu(?=\p{L}{3,}en$))/u

function shorten(word: string): string {
  const plain = word
    .replace(/ies$/, 'y')
    .replace(/^(\p{L}{2}[^s])s$/u, '$1')
    .replace(insertion, '$1')
  const stem = plain.replace(endings, '')
  return stem !== plain && stem.length >= shortestStem ? shorten(stem) : plain
}

// Each group holds forms of one word that have no stem in common. "Lohnt" is no "Lohn", and what "sich rechnet" no "Rechnung".
const irregular = `
leihen geliehen lieh, verleihen verliehen, ausleihen ausgeliehen, verlieren verloren verlor, vergessen vergisst vergaß,
schreiben geschrieben schrieb, unterschreiben unterschrieben, finden gefunden fand, nehmen nimmt genommen,
brechen bricht gebrochen, zerbrechen zerbrochen, stehlen stiehlt gestohlen, sprechen spricht gesprochen,
sehen sieht gesehen, lesen liest gelesen, geben gibt gegeben, treffen trifft getroffen, helfen hilft geholfen,
verschieben verschoben, abschließen abgeschlossen, verschwinden verschwunden, überweisen überwiesen, verbinden verbunden,
bringen gebracht, mitbringen mitgebracht, zurückbringen zurückgebracht, werfen wirft geworfen, fallen fällt gefallen,
laufen läuft gelaufen, ziehen gezogen, umziehen umgezogen, reißen gerissen, fahren fährt gefahren, lohnen lohnt gelohnt,
rechnen rechnet gerechnet,
break broke broken, buy bought, sell sold, lose lost, send sent, pay paid, find found, forget forgot forgotten,
write wrote written, overwrite overwrote overwritten, take took taken, steal stole stolen, fall fell fallen, see saw seen,
leave left, lend lent, spend spent, shoot shot, choose chose chosen, drive drove driven, freeze froze frozen, tear tore torn,
bend bent, bring brought, tell told, keep kept, fly flew flown, speak spoke spoken, person people
`
const bases = new Map(
  irregular.split(',').flatMap((group) => {
    const [base = '', ...others] = normalizeSearchText(group).split(/\s+/)
    return [base, ...others].map((form) => [form, base])
  }),
)

/** What the forms of a word have in common, in German and English: "geändert" and "ändern", "batteries" and "battery". */
export const stemOf = (word: string): string => bases.get(word) ?? shorten(word)
