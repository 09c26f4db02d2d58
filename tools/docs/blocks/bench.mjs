// bench [NAME]: what `npm run bench` measures. "bench storage" shows the figures of one, with their targets.
import { firstSentence, inCell, literalOf, readCode, table, words } from '../code.mjs'
import { Problem } from '../documents.mjs'
import { filesBelow, isFile } from '../files.mjs'

const nameOf = (node) =>
  node?.type === 'TemplateLiteral' ? node.quasis.map(({ value }) => value.cooked).join('…') : literalOf(node)

/** Objects of the code that say what was measured. */
function figuresIn(node) {
  if (typeof node !== 'object' || node === null) return []
  const fields = Object.fromEntries(
    (node.type === 'ObjectExpression' ? node.properties : []).map(({ key, value }) => [key?.name, value]),
  )
  if (!fields.name || !fields.value) return Object.values(node).flatMap(figuresIn)
  const target = literalOf(fields.target)
  return [
    [inCell(nameOf(fields.name)), target === undefined ? '' : `${target} ${literalOf(fields.unit)}`.trim()],
  ]
}

export default ([name]) => {
  if (!name) {
    return table(
      ['Name', 'What it measures'],
      filesBelow('app/bench', /\.ts$/)
        .filter((file) => !file.includes('/support/'))
        .sort()
        .map((file) => [
          `\`${file.slice('app/bench/'.length, -'.ts'.length)}\``,
          words(firstSentence(readCode(file).declared.get('run').comment)),
        ]),
    )
  }
  const file = `app/bench/${name}.ts`
  if (!isFile(file)) throw new Problem(`there is no ${file}`)
  return table(['Figure', 'Target'], figuresIn(readCode(file).program))
}
