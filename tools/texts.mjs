// Every text that the code looks up stands in the dictionary; the tests compare its two languages.
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { root } from './setup.mjs'

const src = join(root, 'app/src')
const dictionary = Object.fromEntries(
  readdirSync(join(src, 'i18n/en')).map((file) => [
    file.replace('.json', ''),
    JSON.parse(readFileSync(join(src, 'i18n/en', file), 'utf8')),
  ]),
)
const isKnown = (key) => typeof key.split('.').reduce((node, part) => node?.[part], dictionary) === 'string'
const lookUp = /\b(?:t|translate|(tPlural|translatePlural))\(\s*'(\w+(?:\.\w+)+)'/g

const missing = new Set()
for (const file of readdirSync(src, { recursive: true })) {
  if (!/\.tsx?$/.test(file) || /\.test\.tsx?$/.test(file)) continue
  for (const [, plural, key] of readFileSync(join(src, file), 'utf8').matchAll(lookUp))
    for (const name of plural ? [`${key}_one`, `${key}_other`] : [key])
      if (!isKnown(name)) missing.add(`${name}  (${file})`)
}
if (missing.size > 0) {
  console.error('Add these texts to app/src/i18n/en/<namespace>.json and app/src/i18n/de/<namespace>.json:')
  console.error([...missing].join('\n'))
  process.exit(1)
}
