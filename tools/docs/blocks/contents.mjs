// contents: links to the sections of the document.
import { headingsOf } from '../documents.mjs'

export default (_, document) =>
  headingsOf(document)
    .filter(({ level, title }) => level === 2 && title !== 'Table of Contents')
    .map(({ title, id }) => `- [${title}](#${id})`)
    .join('\n')
