// planned: what the documents promise for later. "planned against" lists what was decided against.
import { inCell, table } from '../code.mjs'
import { pathFrom } from '../documents.mjs'
import { missingRows } from '../requirements.mjs'

export default ([kind], document) => {
  const isWanted = kind === 'against' ? ({ isPlanned }) => !isPlanned : ({ isPlanned }) => isPlanned
  const rows = missingRows().filter(isWanted)
  return table(
    ['ID', 'Requirement', kind === 'against' ? 'State' : 'Planned', 'Document'],
    rows.map(({ id, requirement, reason, path, title }) => [
      id,
      inCell(requirement),
      reason,
      `[${title}](${pathFrom(document.path, path)})`,
    ]),
  )
}
