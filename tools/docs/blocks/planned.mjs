// planned: what the documents promise for later.
import { inCell, table } from '../code.mjs'
import { pathFrom } from '../documents.mjs'
import { plannedRows } from '../requirements.mjs'

export default (_, document) =>
  table(
    ['ID', 'Requirement', 'Document'],
    plannedRows().map(({ id, requirement, path, title }) => [
      id,
      inCell(requirement.replace('*(Planned)* ', '')),
      `[${title}](${pathFrom(document.path, path)})`,
    ]),
  )
