// pdf-tools: the tools for PDFs, by what they are for.
import { table } from '../code.mjs'
import { filesBelow, isFile, readJson, readText } from '../files.mjs'

const folder = 'app/src/data/pdf-tools'
const groupIn = (text) => /\bgroup: '(\w+)'/.exec(text)?.[1]

/** Tools that are alike have their group from what makes them, which is one of their imports. */
const groupOf = (text) =>
  groupIn(text) ??
  [...text.matchAll(/from '\.\.\/([\w/]+)'/g)]
    .map(([, name]) => `${folder}/${name}.ts`)
    .filter(isFile)
    .map((file) => groupIn(readText(file)))
    .find(Boolean)

export default () => {
  const { groups, ...words } = readJson('app/src/i18n/en/pdfTools.json')
  const tools = filesBelow(`${folder}/tools`, /(?<!\.test)\.ts$/).map((file) => ({
    group: groupOf(readText(file)),
    name: words[file.replace(/.*\/|\.ts$/g, '')].name,
  }))
  const namesIn = (id) => tools.filter(({ group }) => group === id).map(({ name }) => name)
  return table(
    ['Category', 'Tools'],
    Object.entries(groups)
      .filter(([id]) => namesIn(id).length)
      .map(([id, title]) => [title, namesIn(id).sort().join(', ')]),
  )
}
