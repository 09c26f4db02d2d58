// placeholders FILE#NAME: what texts may name in double braces, from a list or from the function that fills it in.
import { readCode, table } from '../code.mjs'
import { Problem } from '../documents.mjs'

const namesIn = (node) => {
  if (!node || typeof node !== 'object') return []
  if (Array.isArray(node)) return node.flatMap(namesIn)
  if (node.type === 'Literal') return typeof node.value === 'string' ? [node.value] : []
  return Object.values(node).flatMap(namesIn)
}
const plainName = (name) =>
  name
    .replace(/([A-Z])/g, ' $1')
    .replace('.', ' ')
    .toLowerCase()

export default ([place = '']) => {
  const [file, name] = place.split('#')
  const { node } = readCode(file.startsWith('app/') ? file : `app/src/${file}`).declared.get(name) ?? {}
  if (!node) throw new Problem(`${file} declares no ${name}`)
  const answer = node.body?.body.findLast(({ type }) => type === 'ReturnStatement')?.argument
  const names = answer ? answer.properties.map(({ key }) => key.name ?? key.value) : namesIn(node.init)
  return table(
    ['Placeholder', 'Stands for'],
    names.map((entry) => [`\`{{${entry}}}\``, `the ${plainName(entry)}`]),
  )
}
