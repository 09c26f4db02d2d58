// German texts name persons by a neutral word or with the asterisk: "Wer zahlt", "Kund*in". They have one word for one thing.
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { root } from './setup.mjs'

const persons =
  'Nutzer|Benutzer|Kunde|Mitarbeiter|Bearbeiter|Besitzer|Eigentümer|Mieter|Vermieter|Empfänger|Autor|Ersteller|Produzent|Auftragnehmer|Auftraggeber|Akteur|Darsteller|Schauspieler|Techniker|Fahrer'
/** Alone: compounds such as "Kundendaten" name things. */
const person = new RegExp(`(?<![\\p{L}-])(${persons})(n|s|en|es)?(?![\\p{L}*-])`, 'u')

/** Words that the application no longer uses, and those that it uses instead. */
const lostWords = [
  [/MwSt\.?|USt(?![.\p{L}-])/u, 'USt.'],
  [/USt\.-/u, 'USt- in compounds'],
  [/USt-ID(?!\p{L})/u, 'USt-IdNr.'],
  [/Verleiher/u, 'Verleih'],
  [/(?<!\p{L})Verleihe(?!\p{L})/u, 'Verleihhäuser'],
  [/Equipment/u, 'Gear'],
  [/[Vv]erschick\p{L}*/u, 'senden'],
  [/Schärfesteuerung|Objektivsteuerung|Funkschärfe/u, 'FIZ'],
  [/Crew Call|Drehbeginn/u, 'Arbeitsbeginn'],
  [/Neupreis|Wiederbeschaffungswert/u, 'Neuwert'],
  [/Gewerk(?!\p{L})/u, 'Abteilung'],
  [/Datei sichern/u, 'speichern'],
  [/[Ff]reigegeben/u, 'genehmigt'],
  [/(?<!\p{L})[Ee]rneut(?!\p{L})/u, 'noch einmal'],
  [/Shotlist(?!e)/u, 'Shotliste'],
  [/(?<=\p{Ll}):in(nen)?(?!\p{L})/u, '*in'],
  [
    /(?<!\p{L})([Ww]ähle|[Pp]rüfe|[Tt]rage|[Hh]ake|[Vv]ersuche es)(?!\p{L})/u,
    'the short form, such as "Wähl"',
  ],
]

const folder = join(root, 'app/src/i18n')
const read = (path) => JSON.parse(readFileSync(path, 'utf8'))
const textsIn = (node, key) =>
  typeof node === 'string'
    ? [[key, node]]
    : Object.entries(node).flatMap(([name, child]) => textsIn(child, `${key}.${name}`))

const fail = (message) => {
  console.error(message)
  process.exitCode = 1
}
function checkWords(key, text) {
  for (const [word, better] of lostWords) {
    const [found] = word.exec(text) ?? []
    if (found) fail(`${key} says "${found}", the application says ${better} (docs/dev/STYLE_GUIDE.md)`)
  }
}

/** In English, a person and a device are both a "receiver". */
function checkPersons(key, text, english = '') {
  const [found] = person.exec(text) ?? []
  if (!found || /receiver/i.test(english)) return
  fail(`${key} says "${found}": find a neutral word, or write it with *in (docs/dev/STYLE_GUIDE.md)`)
}

for (const file of readdirSync(join(folder, 'de'))) {
  const namespace = file.replace('.json', '')
  const english = new Map(textsIn(read(join(folder, 'en', file)), namespace))
  for (const [key, text] of textsIn(read(join(folder, 'de', file)), namespace)) {
    checkWords(key, text)
    checkPersons(key, text, english.get(key))
  }
}

/** Help and tours. People still search for the old words, so what the search reads of a topic keeps them, and one title. */
const help = join(root, 'app/src/features/help')
const isSearched = (key, text) => /\.(keywords|questions|words)\b/.test(key) || text === 'Eigenes Equipment'
for (const file of readdirSync(help, { recursive: true }).filter((path) =>
  /[/\\]de[/\\][^/\\]+\.json$/.test(path),
)) {
  // The English of a tour lies beside the folder "de", that of a topic in one of its own.
  const inEnglish = file.replace(/([/\\])de[/\\]/, file.startsWith('data') ? '$1en$1' : '$1')
  const english = new Map(textsIn(read(join(help, inEnglish)), file))
  for (const [key, text] of textsIn(read(join(help, file)), file)) {
    if (isSearched(key, text)) continue
    checkWords(key, text)
    checkPersons(key, text, english.get(key))
  }
}
