import { consentMirror, getCurrentUid } from '@/data/auth'
import { readImage } from '@/data/cloud-storage'
import { statusBySignatures } from '@/data/contracts/statusBySignatures'
import { type Contract, contracts } from '@/data/records/contracts'
import { isPendingUploadRef, resolvePendingUploadUrl } from '@/data/sync'
import { imageStorageService } from '@/shared/services/imageStorageService'
import { reportWarn } from '@/shared/services/logger'
import { generateId } from '@/shared/utils/generateId'
import { removePictures } from '../projects/removePictures'
import { getRecords, type Step } from '../records'
import { isWriter, updateContract } from './contractStore'
import { queueSharing } from './signing'

/** What a scan may be. Its name comes from outside and decides nothing. */
const endings: Readonly<Record<string, string>> = {
  'application/pdf': 'pdf',
  'image/jpeg': 'jpg',
  'image/png': 'png',
}
const mostBytes = 25 * 1024 * 1024

export type ScanProblem = 'type' | 'size'

export const findScanProblem = ({ type, size }: Pick<File, 'type' | 'size'>): ScanProblem | null => {
  if (Object.hasOwn(endings, type)) return size > mostBytes ? 'size' : null
  return 'type'
}

type StoredScan = Pick<Contract, 'analogFile' | 'pendingBlobKey' | 'pendingClientToken'>

/** Sends a scan to the cloud, where both sides read it; null where it stays on this device. */
async function uploadAnalogContract(contractId: string, file: File): Promise<StoredScan | null> {
  const uid = getCurrentUid()
  if (!uid || consentMirror.get().status !== 'granted') return null
  try {
    const { enqueueStorageUpload } = await import('@/data/sync/side-effects/queue')
    // A name of its own: earlier scans stay with what they show.
    const name = `analog-${generateId()}.${endings[file.type]}`
    const { reference, blobKey, clientToken } = await enqueueStorageUpload({
      blob: file,
      bucket: 'contract-uploads',
      path: `${uid}/${contractId}/${name}`,
      options: { cacheControl: '3600', upsert: true },
    })
    // Once it is sent the queue forgets it, and on set there may be no network.
    await imageStorageService.saveImageFromBuffer(name, await file.arrayBuffer()).catch(() => {})
    return { analogFile: reference, pendingBlobKey: blobKey, pendingClientToken: clientToken }
  } catch (error) {
    reportWarn({
      message: 'Failed to queue analog contract upload',
      error,
      source: 'uploadAnalogContract',
    })
    return null
  }
}

/** Keeps the scan of a contract that both sides have signed on paper. */
export async function addSignedScan(contract: Contract, file: File, step?: Step): Promise<void> {
  const stored = (await uploadAnalogContract(contract.id, file)) ?? {
    analogFile: await imageStorageService.saveImage(file),
  }
  updateContract(contract.id, { ...stored, status: 'analog_uploaded' }, step)
  await queueSharing(contract)
}

/** The scan itself, wherever it is; null where it can't be had now. */
export async function readSignedScan({ analogFile }: Pick<Contract, 'analogFile'>): Promise<Blob | null> {
  if (!analogFile) return null
  if (!isPendingUploadRef(analogFile)) return readImage(analogFile)
  const address = await resolvePendingUploadUrl(analogFile)
  if (!address) return null
  const scan = await (await fetch(address)).blob()
  URL.revokeObjectURL(address)
  return scan
}

/** Scans say where people live and what they earn: those of others go from this device with their contracts. */
export async function forgetScansOfOthers(gone: readonly Contract[]): Promise<void> {
  await removePictures(gone.filter((contract) => !isWriter(contract)))
}

/** A scan that the server did not take after all: the contract is signed no further than its signatures say. */
export function revertAnalogUploadForDroppedUpload({ blobKey }: { blobKey: string }): Contract | undefined {
  const contract = getRecords(contracts).find(({ pendingBlobKey }) => pendingBlobKey === blobKey)
  if (!contract) return undefined
  const left = { analogFile: null, pendingBlobKey: undefined, pendingClientToken: undefined }
  updateContract(
    contract.id,
    { ...left, status: statusBySignatures({ ...contract, ...left }) },
    { isAutomatic: true },
  )
  return contract
}
