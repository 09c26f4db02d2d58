import { ScanQrCode } from 'lucide-react'
import type { Translate } from '@/i18n'

interface ScanToAddButtonProps {
  categoryId: string
  onScanRequested: (categoryId: string) => void
  t: Translate
}

/** Reads the label of owned gear or of a gear set and adds it to the category. */
export function ScanToAddButton({ categoryId, onScanRequested, t }: ScanToAddButtonProps) {
  const label = t('scanner.scanToAdd', 'Scan QR to add')
  return (
    <button
      data-edits
      type="button"
      className="ui-button quiet icon scan"
      aria-label={label}
      title={label}
      data-testid="scan-to-add-button"
      data-tour="scan-to-add"
      onClick={() => onScanRequested(categoryId)}
    >
      <ScanQrCode />
    </button>
  )
}
