/*
 * Saves, loads and deletes workflows as records, and lists them for components. The functions work
 * on the records directly; the list follows through `useRecords`.
 */
import { useMemo } from 'react'
import { addRecord, getRecord, inOneStep, offerUndo, removeRecord, useRecords } from '@/core/records'
import { type PdfWorkflow, pdfWorkflows } from '@/data/records/pdfWorkflows'
import { translate } from '@/i18n'
import { nowIso } from '@/shared/utils/plain'

/** Always a new one: what was saved before stays. */
export function saveWorkflow(
  name: string,
  nodes: PdfWorkflow['nodes'],
  edges: PdfWorkflow['edges'],
): PdfWorkflow {
  let time = Date.now()
  // The id comes from the clock, so a second save in the same millisecond counts on to the next
  // free one.
  while (getRecord(pdfWorkflows, `wf_${time}`)) time++
  const now = nowIso()
  return addRecord(pdfWorkflows, { id: `wf_${time}`, name, nodes, edges, createdAt: now, updatedAt: now })
}

const loadWorkflow = (id: string): PdfWorkflow | undefined => getRecord(pdfWorkflows, id)

function deleteWorkflow(id: string): void {
  // Read before the record goes, because the message that offers the undo names it.
  const name = loadWorkflow(id)?.name ?? ''
  const changes = inOneStep(() => removeRecord(pdfWorkflows, id))
  offerUndo(translate('workflowEditor.deleted', '{name} deleted', { name }), changes)
}

/** The saved workflows, the newest first. */
export function useSavedWorkflows() {
  const records = useRecords(pdfWorkflows)
  // Sorts a copy. Equal times fall back to the id, so the order stays fixed, and records without a
  // time come last.
  const savedWorkflows = useMemo(
    () =>
      records.toSorted(
        (a, b) => (b.updatedAt ?? '').localeCompare(a.updatedAt ?? '') || b.id.localeCompare(a.id),
      ),
    [records],
  )
  return { savedWorkflows, saveWorkflow, loadWorkflow, deleteWorkflow }
}
