/*
 * Opens the signed scan of a contract, or shows an error when it can't be had.
 */
import { readSignedScan } from '@/core/contracts'
import type { Contract } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { openFile } from '@/shared/utils/io/openFile'

/** Opens the scan of what was signed on paper. */
export function useOpenScan() {
  const { t } = useTranslation()
  return async (signed: Pick<Contract, 'analogFile' | 'formData'>) => {
    // A failed read becomes null and so ends in the same message as a scan that isn't found; the
    // caller needs no handling for it.
    const file = await readSignedScan(signed).catch(() => null)
    if (file) return openFile(file, `Contract_${signed.formData.contractor.name || 'signed'}`)
    showToast({
      type: 'error',
      message: t('contracts.paper.notHere', 'The scan can’t be reached now. Check your connection.'),
    })
  }
}
