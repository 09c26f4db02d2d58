// databases: what the browser keeps for the application, and under which names.
import { firstSentence, readCode, table, words } from '../code.mjs'

const file = 'app/src/shared/services/storageNames.ts'

export default () => {
  const { declared, above } = readCode(file)
  const { properties } = declared.get('storageNames').node.init.expression
  const { value } = properties.find(({ key }) => key.name === 'databases')
  return table(
    ['Database', 'Name in the code', 'What it holds'],
    value.properties
      .map((entry) => [
        `\`${entry.value.value}\``,
        `\`${entry.key.name}\``,
        words(firstSentence(above(entry.start)?.value.replace(/^\s*\*/, '') ?? '')),
      ])
      .sort(([a], [b]) => a.localeCompare(b, 'en')),
  )
}
