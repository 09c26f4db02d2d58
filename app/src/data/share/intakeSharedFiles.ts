import { sniffMimeType } from '@common/fileType'
import { eventBus } from '@/shared/services/eventBus'
import { classifySharedFile, type RejectionReason, validateSharedFile } from './fileKinds'
import { type ItemToStage, stageSharedFiles } from './shareStaging'

declare module '@/shared/services/eventBus' {
  interface AppEvents {
    /** Files that were shared into the application wait on this device. */
    'share:received': { batchId: string; count: number }
  }
}

export interface IncomingItem {
  blob?: Blob | null | undefined
  /** Where the phone keeps the file. */
  url?: string | undefined
  name?: string | undefined
  mimeType?: string | undefined
}

export interface RejectedItem {
  name: string
  reason: RejectionReason | 'unreadable'
}

export interface IntakeResult {
  batchId: string | null
  staged: number
  rejected: RejectedItem[]
}

interface IntakeOptions {
  readBlob?: (url: string) => Promise<Blob>
  stage?: (items: readonly ItemToStage[]) => Promise<{ batchId: string }>
  dispatch?: (batchId: string, count: number) => void
}

let unheard: string | null = null

/** The review may load only after the first files came: they wait for it here. */
function announceBatch(batchId: string, count: number) {
  unheard = batchId
  eventBus.publish('share:received', { batchId, count })
}

/** The latest batch that no screen has opened yet, once. */
export function takeAnnouncedBatch(): string | null {
  const batchId = unheard
  unheard = null
  return batchId
}

/** Some applications hand over a file without a type, and without an ending: then its content tells. */
async function typeOf(blob: Blob, name: string, declared: string): Promise<string> {
  if (classifySharedFile(name, declared) !== 'unknown') return declared
  return sniffMimeType(await blob.slice(0, 12).arrayBuffer()) ?? declared
}

/** Checks what another application handed over, and keeps what can be used. */
export async function intakeSharedFiles(
  incoming: readonly IncomingItem[],
  { readBlob, stage = stageSharedFiles, dispatch = announceBatch }: IntakeOptions = {},
): Promise<IntakeResult> {
  const accepted: ItemToStage[] = []
  const rejected: RejectedItem[] = []
  for (const { blob: given, url, name = '', mimeType: declared } of incoming) {
    // What can't be read is told as such.
    const blob = given ?? (url && readBlob ? await readBlob(url).catch(() => null) : null)
    if (typeof blob?.size !== 'number') {
      rejected.push({ name, reason: 'unreadable' })
      continue
    }
    const mimeType = await typeOf(blob, name, declared || blob.type)
    const verdict = validateSharedFile({ name, mimeType, size: blob.size })
    if (verdict.ok) accepted.push({ blob, name: verdict.safeName, mimeType })
    else rejected.push({ name, reason: verdict.reason })
  }
  if (!accepted.length) return { batchId: null, staged: 0, rejected }
  const { batchId } = await stage(accepted)
  dispatch(batchId, accepted.length)
  return { batchId, staged: accepted.length, rejected }
}
