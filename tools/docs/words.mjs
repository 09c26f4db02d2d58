// The English words of the screen.
import { filesBelow, readJson } from './files.mjs'

const textsIn = (node) => (typeof node === 'string' ? [node] : Object.values(node).flatMap(textsIn))

const texts = new Set(
  [
    ...filesBelow('app/src/i18n/en', /\.json$/).map(readJson),
    ...filesBelow('app/src/features/help/data/help-content/en', /\.json$/).map(
      (file) => readJson(file).title,
    ),
  ].flatMap(textsIn),
)
/** Answers what the screen says under a key, such as "contacts.department.camera". */
export function textOf(key) {
  const [namespace, ...names] = key.split('.')
  return names.reduce((node, name) => node?.[name], readJson(`app/src/i18n/en/${namespace}.json`))
}

const placeholder = /\{+(\w+)\}+/g
const isWords = (text) => /[a-z]{2}/i.test(text.replace(placeholder, ''))
let patterns
/** "{name} deleted" and "{count} items", as expressions. */
function patternsOfTexts() {
  patterns ??= [...texts]
    .filter((text) => text.search(placeholder) >= 0 && isWords(text))
    .map((text) => {
      const fixed = text.split(/\{+\w+\}+/).map((part) => part.replace(/[.*+?^${}()|[\]\\]/g, '\\$&'))
      return new RegExp(`^${fixed.join('(.+?)')}$`)
    })
  return patterns
}

/** A name or a figure: "Export {name}" says "Export Night Shift", but neither "Export rules" nor "Export PDF". */
const isValue = (text) => /^["“]?[\p{Lu}\d]/u.test(text) && !texts.has(text)

export const isOnScreen = (text) =>
  texts.has(text) ||
  patternsOfTexts().some((pattern) => {
    const [, ...values] = pattern.exec(text) ?? []
    return values.length > 0 && values.every(isValue)
  })
