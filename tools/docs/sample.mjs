// Requirements of an area, drawn by chance, for somebody who tries whether they are true.
import { areas, featureOf, nameOf } from './features.mjs'

const size = 12
const inOrder = (items) =>
  items
    .map((item) => ({ item, place: Math.random() }))
    .sort((a, b) => a.place - b.place)
    .map(({ item }) => item)

const folderOf = ({ area }) => `docs/features${area === 'archived' ? '/ARCHIVED' : ''}`

/** The rows that hold today, as an archived one names them. */
const rowsNow = ({ Now: now = '' }) =>
  [...now.matchAll(/\[([^\]]+)\]\(\.\.\/\.\.\/([^)]+)\)/g)].flatMap(([, id, path]) => {
    const feature = featureOf(`docs/features/${path}`)
    return feature.standing.filter((row) => row.id === id).map((requirement) => ({ feature, requirement }))
  })

function linesOf({ feature, requirement: { id, requirement, fields } }) {
  const { 'Acceptance Criteria': criteria, Metric: metric, Mitigation: mitigation } = fields
  const lines = [
    `${id}  ${nameOf(feature.slug) ?? feature.slug}: ${requirement}`,
    `  ${criteria ?? metric ?? mitigation ?? ''}`,
  ]
  if (feature.isArchived) {
    return [
      ...lines,
      '  now:',
      ...rowsNow(fields).flatMap((row) => linesOf(row).map((line) => `    ${line}`)),
    ]
  }
  const pages = feature.seen.filter(({ ids }) => ids.has(id)).map(({ page }) => page)
  const code = feature.components
    .filter(({ ids }) => ids.has(id))
    .map(({ names, places }) => `${names.join(', ')} in ${places.join(', ')}`)
  return [
    ...lines,
    `  page: ${pages.join('; ') || '—'}`,
    `  code: ${code.join('; ') || `docs/features/${feature.slug}/design.md`}`,
  ]
}

/** Answers the lines to print; null where there is no such area or nothing in it yet. */
export function drawSample(name) {
  const area = areas.find((one) => one.area === name)
  const standing = (area?.features ?? []).flatMap(({ slug }) => {
    const feature = featureOf(`${folderOf(area)}/${slug}/requirements.md`)
    return feature ? feature.standing.map((requirement) => ({ feature, requirement })) : []
  })
  if (!standing.length) return null
  return inOrder(standing)
    .slice(0, size)
    .map((row) => linesOf(row).join('\n'))
    .join('\n\n')
}
