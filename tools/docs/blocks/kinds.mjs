// kinds: every kind of record, with what it says of itself.
import { firstSentence, literalOf, readCode, table, words } from '../code.mjs'
import { filesBelow } from '../files.mjs'

const folder = 'app/src/data/records'

function notesOf({ isLong, isSensitive, syncsAs, partOf, goesWith, isLocked, staysHere }, maker) {
  return [
    maker === 'singleRecord' && 'one for each person',
    partOf && 'part of a project',
    goesWith && 'goes with a project',
    isLong && 'long',
    isLocked && 'can be closed',
    isSensitive && 'encrypted in the cloud',
    (syncsAs === null || staysHere) && 'stays on the device',
    maker === 'separateRecord' && 'kept beside the state',
  ].filter(Boolean)
}

/** Calls of `recordList` and its like, where a file exports them alone or in a list. */
const callsIn = (node) => {
  if (node?.type === 'CallExpression' && /^(recordList|singleRecord|separateRecord)$/.test(node.callee.name))
    return [node]
  return node?.type === 'ArrayExpression' ? node.elements.flatMap(callsIn) : []
}

export default () =>
  table(
    ['Kind', 'What it holds', 'Says of itself'],
    filesBelow(folder, /(?<!\.test|index)\.ts$/)
      .filter((file) => !file.slice(folder.length + 1).includes('/'))
      .flatMap((file) => {
        const { declared, above } = readCode(file)
        return [...declared.values()].flatMap(({ node, comment }) =>
          callsIn(node.init).map((call) => {
            const [key, options] = call.arguments.map(literalOf)
            const type = call.typeArguments?.params[0]?.typeName?.name
            const text = above(call.start)?.value || comment || declared.get(type)?.comment || ''
            return [
              `\`${key}\``,
              words(firstSentence(text)),
              notesOf(options ?? {}, call.callee.name).join(', '),
            ]
          }),
        )
      })
      .sort(([a], [b]) => a.localeCompare(b, 'en')),
  )
