import { getCurrentUid, getOwnerUid } from '@/data/auth'
import { refusalOf } from '@/data/cloud-storage/isUnfit'
import { createDocumentRecord } from '@/data/documents/services/projectDocumentService'
import type { ProjectDocument } from '@/data/records/project-sections/documents'
import { type DeliveryReturnNote, rentalTransactions } from '@/data/records/rentalTransactions'
import type { NoteRef } from '@/data/rental'
import { rentalScans } from '@/data/rental/services/rentalScans'
import { convertToJpeg } from '@/shared/services/imageProcessor'
import { reportWarn } from '@/shared/services/logger'
import { readPrivateFile } from '@/shared/services/privateFiles'
import { generateId } from '@/shared/utils/generateId'
import { getRecord, getRecords, updateRecord } from '../records'
import { changeNote } from './notes'

const mostBytes = 25 * 1024 * 1024
const apart = { isAutomatic: true, keepEditTime: true }

export type ScanProblem = 'unreadable' | 'tooLarge' | 'notKept'

/** A PDF as it is; a photo smaller, and as every program reads it. */
async function asScan(file: File): Promise<{ scan: Blob; ending: string } | null> {
  const isPdf = (await file.slice(0, 5).text()) === '%PDF-'
  if (isPdf) return { scan: new Blob([file], { type: 'application/pdf' }), ending: 'pdf' }
  const scan = await convertToJpeg(file, 2400).catch(() => null)
  return scan && { scan, ending: 'jpg' }
}

/** Keeps the scan of a signed note, also of a closed one. Answers what went wrong. */
export async function addNoteScan(id: string, ref: NoteRef, file: File): Promise<ScanProblem | null> {
  const taken = await asScan(file)
  if (!taken) return 'unreadable'
  const { scan, ending } = taken
  if (scan.size > mostBytes) return 'tooLarge'
  try {
    const filePath = await rentalScans.keep(id, `${generateId()}.${ending}`, scan)
    const document = createDocumentRecord({
      fileName: file.name,
      fileType: scan.type,
      fileSize: scan.size,
      documentType: 'other',
      filePath,
      uploadedBy: getCurrentUid() ?? '',
    })
    putNoteScan(id, ref, document)
  } catch (error) {
    reportWarn({ message: 'The scan of a note was not kept', error, source: 'addNoteScan' })
    return 'notKept'
  }
  await sendScans(id)
  return null
}

/** A closed note keeps what it has: another phone may have closed it meanwhile. */
export const removeNoteScan = (id: string, ref: NoteRef, scanId: string) =>
  changeNote(id, ref, (note) =>
    note.finalizedAt
      ? note
      : { ...note, documents: (note.documents ?? []).filter((scan) => scan.id !== scanId) },
  )

export const putNoteScan = (id: string, ref: NoteRef, scan: ProjectDocument) =>
  changeNote(id, ref, (note) => ({ ...note, documents: [...(note.documents ?? []), scan] }))

const notesOf = (rental: {
  deliveryNote?: DeliveryReturnNote
  returnNote?: DeliveryReturnNote
  deliveryNotes?: readonly DeliveryReturnNote[]
  returnNotes?: readonly DeliveryReturnNote[]
}) =>
  [
    rental.deliveryNote,
    rental.returnNote,
    ...(rental.deliveryNotes ?? []),
    ...(rental.returnNotes ?? []),
  ].filter((note) => note !== undefined)

/** Deletes a scan, once nobody can take back that it was removed. */
export async function forgetNoteScan(id: string, { file_path }: ProjectDocument): Promise<void> {
  const rental = getRecord(rentalTransactions, id)
  const isNamed =
    rental && notesOf(rental).some(({ documents }) => documents?.some((one) => one.file_path === file_path))
  if (!isNamed) await rentalScans.remove(file_path)
}

/** Notes something of scans that have it not yet, also of those of closed notes. */
function noteOfScans(id: string, factsOf: (scan: ProjectDocument) => Partial<ProjectDocument> | null) {
  const noted = <Note extends DeliveryReturnNote>(note: Note): Note =>
    note.documents?.some(factsOf)
      ? { ...note, documents: note.documents.map((scan) => ({ ...scan, ...factsOf(scan) })) }
      : note
  updateRecord(
    rentalTransactions,
    id,
    ({ deliveryNote, returnNote, deliveryNotes, returnNotes, ...rest }) => ({
      ...rest,
      ...(deliveryNote && { deliveryNote: noted(deliveryNote) }),
      ...(returnNote && { returnNote: noted(returnNote) }),
      ...(deliveryNotes && { deliveryNotes: deliveryNotes.map(noted) }),
      ...(returnNotes && { returnNotes: returnNotes.map(noted) }),
    }),
    apart,
  )
}

/** Tells the person's other devices that a private file will never come to them, if it is a scan of a note. */
export function noteRefusedScan(path: string, code: string | undefined): void {
  const [, rentalId = ''] = path.split('/')
  noteOfScans(rentalId, ({ file_path }) =>
    rentalScans.pathOf(file_path) === path ? { refusal: refusalOf(code) } : null,
  )
}

/** Sends what only lies here, of one sub-rental or of all. Without an account it waits until the person signs in. */
export async function sendScans(id?: string): Promise<void> {
  if (!getOwnerUid()) return
  const rental = id ? getRecord(rentalTransactions, id) : undefined
  for (const one of id ? (rental ? [rental] : []) : getRecords(rentalTransactions)) {
    const sent = new Map<string, string>()
    for (const { documents = [] } of notesOf(one)) {
      for (const { id: scanId, file_path, cloud_path } of documents) {
        const path = cloud_path ? null : await rentalScans.send(file_path)
        if (path) sent.set(scanId, path)
      }
    }
    if (!sent.size) continue
    noteOfScans(one.id, (scan) => {
      const cloud_path = sent.get(scan.id)
      return cloud_path ? { cloud_path } : null
    })
  }
}

/** Reads scans as bytes; one that can't be had now is left out. */
export async function readNoteScans(
  documents: readonly ProjectDocument[] = [],
): Promise<Uint8Array<ArrayBuffer>[]> {
  const files = documents.map(async ({ file_path }) => {
    const path = rentalScans.pathOf(file_path)
    const file = path && (await readPrivateFile(path).catch(() => null))
    return file ? [new Uint8Array(await file.arrayBuffer())] : []
  })
  return (await Promise.all(files)).flat()
}
