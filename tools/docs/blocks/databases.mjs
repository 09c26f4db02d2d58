// databases: what the browser keeps for the application, and under which names.
import { firstSentence, readCode, table, words } from '../code.mjs'
import { filesBelow, readText } from '../files.mjs'

const file = 'app/src/shared/services/storageNames.ts'

/** The folder whose code opens a database: "data/scanner". */
function ownerOf(name) {
  const opener = filesBelow('app/src', /(?<!\.test)\.ts$/).find((path) =>
    new RegExp(`storageNames\\.databases\\.${name}\\b|\\b${name}: \\w+ } = storageNames\\.databases`).test(
      readText(path),
    ),
  )
  return opener ? `\`${opener.split('/').slice(2, 4).join('/')}\`` : 'none any more'
}

export default () => {
  const { declared, above } = readCode(file)
  const { properties } = declared.get('storageNames').node.init.expression
  const { value } = properties.find(({ key }) => key.name === 'databases')
  return table(
    ['DB name', 'Owner', 'What it holds'],
    value.properties
      .map((entry) => [
        `\`${entry.value.value}\``,
        ownerOf(entry.key.name),
        words(firstSentence(above(entry.start)?.value.replace(/^\s*\*/, '') ?? '')),
      ])
      .sort(([a], [b]) => a.localeCompare(b, 'en')),
  )
}
