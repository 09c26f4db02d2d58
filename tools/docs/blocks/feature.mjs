// feature: the documents of the feature in whose folder this one stands, and the rooms of its code.
import { basename, dirname } from 'node:path'
import { table, words } from '../code.mjs'
import { Problem } from '../documents.mjs'
import { isFolder, readJson } from '../files.mjs'
import { purposeOf } from '../rooms.mjs'

const documents = [
  ['[Requirements](./requirements.md)', 'what it has to do, by numbered rows'],
  ['[Design](./design.md)', 'how it is built, and why so'],
  ['[Tasks](./tasks.md)', 'which part of the code does what'],
  ['[Status](./status.md)', 'what stands, and where one sees it'],
]
const floors = { features: 'Frontend path', core: 'Edits', data: 'Data services' }

export default (_, { path }) => {
  const slug = basename(dirname(path))
  const areas = readJson('docs/features/areas.json')
  const { rooms } = areas.flatMap(({ features }) => features).find((feature) => feature.slug === slug) ?? {}
  if (!rooms) throw new Problem(`docs/features/areas.json names no rooms of ${slug}`)
  const lines = rooms.map((room) => {
    if (!isFolder(`app/src/${room}`))
      throw new Problem(`docs/features/areas.json names ${room}, which is gone`)
    const [floor] = room.split('/')
    const purpose = floor === 'features' ? '' : words(purposeOf(`app/src/${room}`))
    return `- **${floors[floor]}:** \`app/src/${room}\`${purpose && ` — ${purpose}`}`
  })
  return `## SDD Documentation

What it has to do stands before how it does it (spec-driven development, SDD).

${table(['Document', 'Purpose'], documents)}

## Quick Start

${lines.join('\n')}
- **House rules:** [AGENTS.md](../../../AGENTS.md)`
}
