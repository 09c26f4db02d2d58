// states FILE#NAME: a drawing of a table that says which status may follow another.
import { literalOf, readCode } from '../code.mjs'
import { Problem } from '../documents.mjs'
import { isFile } from '../files.mjs'

export default ([place = '']) => {
  const [path, name] = place.split('#')
  const file = [path, `app/src/${path}`].find(isFile)
  const table = file && literalOf(readCode(file).declared.get(name)?.node.init)
  if (typeof table !== 'object') throw new Problem(`${path} has no table ${name}`)
  const moves = Object.entries(table).flatMap(([from, next]) => next.map((to) => `  ${from} --> ${to}`))
  return ['```mermaid', 'stateDiagram-v2', `  [*] --> ${Object.keys(table)[0]}`, ...moves, '```'].join('\n')
}
