// status: how much of a feature stands, from its requirements, its design and what "Verification" says below.
import { table } from '../code.mjs'
import { Problem } from '../documents.mjs'
import { featureOf } from '../features.mjs'

const stateOf = (done, all) => {
  if (!all) return '—'
  if (done === all) return '✅ Complete'
  if (done) return '🟡 Partial'
  return '📅 Planned'
}

export default (_, { path }) => {
  const feature = featureOf(path)
  if (!feature) throw new Problem('there is no requirements.md beside it')
  const { requirements, standing, planned, refused, components, seen } = feature
  const verified = standing.filter(({ id }) => seen.some(({ ids }) => ids.has(id)))
  const state = stateOf(standing.length, standing.length + planned.length)
  const places = [...new Set(components.flatMap((component) => component.places))]
  const link = (name) => `[${name}.md](./${name}.md)`
  const rows = [
    ['Requirements', '✅ Complete', link('requirements')],
    ['Design', '✅ Complete', link('design')],
    ['Tasks', state, link('tasks')],
    ['Implementation', state, places.map((place) => `\`${place}\``).join(', ') || '—'],
    [
      'Verification',
      standing.length ? stateOf(verified.length, standing.length) : state,
      '[below](#verification)',
    ],
  ]
  const list = (word, rows) => (rows.length ? ` ${word}: ${rows.map(({ id }) => id).join(', ')}.` : '')
  return `${table(['Phase', 'Status', 'Artifact'], rows)}

**Progress:** ${standing.length} of ${requirements.length} requirements stand.${list('Planned', planned)}${list('Decided against', refused)}`
}
