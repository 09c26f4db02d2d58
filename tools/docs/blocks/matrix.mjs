// matrix: which tasks serve each requirement, in a list of tasks that is written by hand.
import { table } from '../code.mjs'
import { Problem } from '../documents.mjs'
import { featureOf } from '../features.mjs'

const task = /^\s*- \[[ x]\] \**([A-Z][\w-]*\d[\w.]*?)\.?\**\s+(.*)/

export default (_, { path, lines }) => {
  const feature = featureOf(path)
  if (!feature) throw new Problem('there is no requirements.md beside it')
  const tasks = lines.flatMap(({ is, isMade, text }) => {
    const [, name, words] = (is === 'text' && !isMade && task.exec(text)) || []
    return name ? [{ name, ids: feature.cited(words) }] : []
  })
  if (!tasks.length) throw new Problem('no task has a name: "- [ ] A1. …"')
  const servedBy = (id) => tasks.filter(({ ids }) => ids.has(id)).map(({ name }) => name)
  return table(
    ['REQ-ID', 'Task(s)'],
    feature.requirements.map(({ id, isMissing, isPlanned }) => [
      id,
      servedBy(id).join(', ') || (isPlanned ? 'planned' : isMissing ? 'decided against' : '—'),
    ]),
  )
}
