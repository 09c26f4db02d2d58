// Every text that the code looks up stands in the dictionary, word for word; the tests compare its two languages.
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { root } from './setup.mjs'

const src = join(root, 'app/src')
const dictionary = new Map()
const add = (node, key) => {
  if (typeof node === 'string') dictionary.set(key, node)
  else {
    for (const [name, child] of Object.entries(node)) add(child, `${key}.${name}`)
  }
}
const files = readdirSync(join(src, 'i18n/en'))
for (const file of files)
  add(JSON.parse(readFileSync(join(src, 'i18n/en', file), 'utf8')), file.replace('.json', ''))

const text = `'(?:[^'\\\\\\n]|\\\\.)*'|"(?:[^"\\\\\\n]|\\\\.)*"`
const key = `'(\\w+(?:\\.[\\w-]+)+)'`
const lookUp = new RegExp(`\\b(?:t|translate|(tPlural|translatePlural))\\(\\s*${key}`, 'g')
// t('ui.close', 'Close'), titleKey: 'ui.close', title: 'Close' and 'ui.close': 'Close'
const keyAndText = new RegExp(`${key}\\s*[,:]\\s*(?:\\w+:\\s*)?(${text})(?=\\s*[,)}\\]])`, 'g')
const pluralTexts = new RegExp(
  `\\b(?:tPlural|translatePlural)\\(\\s*${key}[^{]*\\{\\s*one:\\s*(${text}),\\s*other:\\s*(${text})`,
  'g',
)
const namespaces = files.map((file) => file.replace('.json', '')).join('|')
const startOfKey = new RegExp(`["'\`]((?:${namespaces})\\.[^"'\`$]*)(\\$\\{)?`, 'g')

const missing = new Set()
const different = new Set()
const starts = new Map()
for (const file of readdirSync(src, { recursive: true })) {
  if (!/\.tsx?$/.test(file) || /\.test\.tsx?$/.test(file)) continue
  const code = readFileSync(join(src, file), 'utf8')
  const compare = (name, literal) => {
    const words = literal.slice(1, -1).replace(/\\(.)/g, (_, sign) => (sign === 'n' ? '\n' : sign))
    if (dictionary.has(words)) return // `isOne ? 'ui.day' : 'ui.days'`
    if (dictionary.has(name) && dictionary.get(name) !== words) different.add(`${name}  (${file})`)
  }
  for (const [, plural, name] of code.matchAll(lookUp)) {
    for (const full of plural ? [`${name}_one`, `${name}_other`] : [name]) {
      if (!dictionary.has(full)) missing.add(`${full}  (${file})`)
    }
  }
  for (const [, name, literal] of code.matchAll(keyAndText)) compare(name, literal)
  for (const [, name, one, other] of code.matchAll(pluralTexts)) {
    compare(`${name}_one`, one)
    compare(`${name}_other`, other)
  }
  for (const [, start, isOpen] of code.matchAll(startOfKey)) starts.set(start, isOpen || starts.get(start))
}
const isFound = (name) =>
  [...starts].some(
    ([start, isOpen]) => name.startsWith(start) && (isOpen || /^([._]|$)/.test(name.slice(start.length))),
  )

const report = (what, names) => {
  if (!names.length) return
  console.error(`${what}\n${names.join('\n')}\n`)
  process.exitCode = 1
}
report('Add these to app/src/i18n/en/<namespace>.json and app/src/i18n/de/<namespace>.json:', [...missing])
report('The dictionary says these in other words than the code:', [...different])
report(
  'No code names these, so a build leaves them out. Remove them, or begin their keys in the code in full:',
  [...[...dictionary.keys()].filter((name) => !isFound(name))],
)
