// limits: what requests may take of the server, as backend/src/limits.ts says it.
import { readCode, table, words } from '../code.mjs'

const commentOf = (comment) => words(comment.value.replace(/\s*\*?\s+/g, ' ').trim())
const largeNumber = (value) => value.toLocaleString('en-US')

/** "1 at once, 20 waiting, 20 seconds" */
function write(value) {
  if (typeof value === 'number') return largeNumber(value)
  const { atOnce, waiting, seconds } = value
  return [`${atOnce} at once`, `${waiting} waiting`, ...(seconds ? [`${seconds} seconds`] : [])].join(', ')
}

export default async () => {
  const { declared, above } = readCode('backend/src/limits.ts')
  const { loadModules } = await import('../../modules.mjs')
  const { limits } = await (await loadModules())('backend/src/limits.ts')
  return table(
    ['What', 'At most'],
    declared
      .get('limits')
      .node.init.properties.filter(({ key }) => !Array.isArray(limits[key.name]))
      .map(({ key, start }) => [commentOf(above(start)), write(limits[key.name])]),
  )
}
