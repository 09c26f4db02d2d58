// packages [app|backend|tools]: what is installed, and which rooms import it.
import { table } from '../code.mjs'
import { readJson, readText, sourceFiles } from '../files.mjs'

const importLine = /(?:from|import\(?)\s*['"]([^'".][^'"]*)['"]/g
const packageOf = (target) => target.split('/', target.startsWith('@') ? 2 : 1).join('/')
/** As far down as a newcomer needs to find it. */
const roomOf = (file) =>
  /^app\/src\/(?:data|features|core|shared)\/[^/]+(?=\/)|^app\/\w+|^backend\/\w+|^\w+/.exec(file)?.[0] ?? file

export default ([part]) => {
  const rooms = new Map()
  for (const file of sourceFiles) {
    if (/\.(tsx?|mjs|css)$/.test(file)) {
      for (const [, target] of readText(file).matchAll(importLine)) {
        const name = packageOf(target)
        rooms.set(name, (rooms.get(name) ?? new Set()).add(roomOf(file)))
      }
    }
  }
  const lists = { app: 'app/package.json', backend: 'backend/package.json', tools: 'package.json' }
  const installed = (part ? [lists[part]] : Object.values(lists)).flatMap((file) => {
    const { dependencies, devDependencies } = readJson(file)
    return Object.entries({ ...dependencies, ...devDependencies })
  })
  const most = 4 // more say nothing about what it is for
  return table(
    ['Package', 'Version', 'Used in'],
    [...new Map(installed)]
      .sort(([a], [b]) => a.localeCompare(b, 'en'))
      .map(([name, version]) => {
        const places = [...(rooms.get(name) ?? [])].sort()
        const where = places.length > most ? 'many rooms' : places.map((place) => `\`${place}\``).join(', ')
        return [`\`${name}\``, version, where]
      }),
  )
}
