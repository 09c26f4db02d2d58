/*
 * Begins a journal entry under the given project and then notes one file in it, using the same
 * text as id, label, folder and path; the progress is that of an untouched copy.
 */
import type { Example } from '../companions'
import { createCopyState } from './copy/copyState'
import { copyJournal } from './services/copyJournal'

export const example: Example = async ({ id }, text) => {
  const job = {
    id: text,
    projectId: id,
    cardLabel: text,
    sourceRoot: 'card',
    folder: [text],
    destinations: [],
  }
  const progress = createCopyState(job).snapshot()
  await copyJournal.begin({ id: text, job, files: [], present: {}, startedAt: 0, progress })
  const record = { path: text, xxh64: '', sha256: '', hashedAt: '', drives: {} }
  await copyJournal.note(text, [record], progress)
  return undefined
}
