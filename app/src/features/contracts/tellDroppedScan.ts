/*
 * Takes back the paper upload of a contract when its file was dropped, and asks for the scan again
 * in a message set to persist.
 */
import { revertAnalogUploadForDroppedUpload } from '@/core/contracts'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'

/** The others would wait for a signed contract that never arrives. */
export function tellDroppedScan(payload: unknown): void {
  const contract = revertAnalogUploadForDroppedUpload(payload as { blobKey: string })
  // No contract was changed for this payload, so there is nothing to tell.
  if (!contract) return
  showToast({
    type: 'error',
    persist: true,
    message: translate(
      'contracts.paper.dropped',
      'The signed scan of the contract with {name} did not reach the server. Add it again.',
      { name: contract.formData.contractor.name },
    ),
  })
}
