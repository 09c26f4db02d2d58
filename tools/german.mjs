// German texts name persons by a neutral word or with the asterisk: "Wer zahlt", "Kund*in".
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { root } from './setup.mjs'

const persons =
  'Nutzer|Benutzer|Kunde|Mitarbeiter|Bearbeiter|Besitzer|Eigentümer|Mieter|Empfänger|Autor|Ersteller|Produzent|Auftragnehmer|Auftraggeber|Akteur|Schauspieler|Techniker'
/** Alone: compounds such as "Kundendaten" name things. */
const person = new RegExp(`(?<![\\p{L}-])(${persons})(n|s|en|es)?(?![\\p{L}*-])`, 'u')

const folder = join(root, 'app/src/i18n')
const read = (language, file) => JSON.parse(readFileSync(join(folder, language, file), 'utf8'))
const textsIn = (node, key) =>
  typeof node === 'string'
    ? [[key, node]]
    : Object.entries(node).flatMap(([name, child]) => textsIn(child, `${key}.${name}`))

/** Help and tours quote labels word for word. Whoever changes one there changes it here, and then it has to be right. */
const help = join(root, 'app/src/features/help')
const quotes = readdirSync(help, { recursive: true })
  .filter((file) => /[/\\]de[/\\][^/\\]+\.json$/.test(file))
  .map((file) => readFileSync(join(help, file), 'utf8'))
  .join()

for (const file of readdirSync(join(folder, 'de'))) {
  const english = new Map(textsIn(read('en', file), file.replace('.json', '')))
  for (const [key, text] of textsIn(read('de', file), file.replace('.json', ''))) {
    const [found] = person.exec(text) ?? []
    const isDevice = /receiver/i.test(english.get(key) ?? '')
    if (!found || isDevice || quotes.includes(`'${text}'`)) continue
    console.error(
      `${key} says "${found}": find a neutral word, or write it with *in (docs/dev/STYLE_GUIDE.md)`,
    )
    process.exitCode = 1
  }
}
