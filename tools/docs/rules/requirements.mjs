// Requirement tables: an ID stands once in its document, each cell says something, and what is planned says so in full.
import { requirementsIn } from '../requirements.mjs'

export default function* requirements(documents) {
  for (const document of documents) {
    const { path } = document
    const seen = new Map()
    for (const { id, line, fields, isMissing } of requirementsIn(document)) {
      if (seen.has(id)) yield { path, line, text: `${id} stands in line ${seen.get(id)} already` }
      // The latest line replaces the one before, so a third row with the same ID points to the
      // second.
      seen.set(id, line)
      for (const [column, text] of Object.entries(fields)) {
        if (!text) yield { path, line, text: `${id} has nothing under "${column}"` }
      }
      // A table without a priority is judged by its mitigation.
      const { Mitigation: mitigation, Priority: priority = mitigation, Source: source } = fields
      // A column that the table lacks adds no mark, so only those present must agree. A
      // requirement marked as planned with the priority "Must" gives true and false, and is
      // reported.
      const marks = [isMissing]
      if (priority !== undefined) marks.push(/\(planned\)|not planned/i.test(priority))
      if (source !== undefined) marks.push(/none yet/i.test(source))
      if (marks.includes(true) && marks.includes(false)) {
        yield {
          path,
          line,
          text: `${id} is planned in part: begin the requirement with *(Planned, later)* or *(Planned, not here)*, with the priority "Could (planned)", or "(planned)" in the mitigation, and the source *none yet*`,
        }
      }
    }
  }
}
