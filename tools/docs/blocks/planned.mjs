// planned: what the documents promise for later.
import { inCell, table } from '../code.mjs'
import { pathFrom } from '../documents.mjs'
import { plannedRows } from '../requirements.mjs'

export default (_, document) =>
  table(
    ['ID', 'Requirement', 'Planned', 'Document'],
    plannedRows().map(({ id, requirement, reason, path, title }) => [
      id,
      inCell(requirement),
      reason,
      `[${title}](${pathFrom(document.path, path)})`,
    ]),
  )
