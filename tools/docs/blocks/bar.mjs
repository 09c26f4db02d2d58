// bar: the links between the core documents for developers, below their titles.
import { pathFrom } from '../documents.mjs'

const core = {
  Architecture: 'ARCHITECTURE',
  'Architecture Index': 'ARCHITECTURE_INDEX',
  'Codebase Map': 'CODEBASE_MAP',
  'Data Layer': 'DATA_LAYER',
  Orchestration: 'ORCHESTRATION',
  'Sync Architecture': 'SYNC_ARCHITECTURE',
  'Schema History': 'SCHEMA_HISTORY',
  'Doc Index': '../INDEX',
}

export default (_, { path }) => {
  const entries = Object.entries(core).map(([title, name]) => {
    const link = pathFrom(path, `docs/dev/${name}.md`.replace('dev/../', ''))
    return path.endsWith(`/${name.replace('../', '')}.md`)
      ? `**${title} (you are here)**`
      : `[${title}](${link})`
  })
  return `**Core dev docs:** ${entries.join(' · ')}`
}
