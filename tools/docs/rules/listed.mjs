// The index lists every document; features have lists of their own.
import { readDocument } from '../documents.mjs'

export const isAboutAll = true

const index = 'docs/INDEX.md'

export default function* listed(documents) {
  const { text } = readDocument(index)
  for (const { path } of documents) {
    if (!path.startsWith('docs/') || /^docs\/(features\/|README|INDEX)/.test(path)) continue
    if (!text.includes(`](./${path.slice(5)})`))
      yield { path, line: 1, text: `list it in ${index}, where its readers look` }
  }
}
