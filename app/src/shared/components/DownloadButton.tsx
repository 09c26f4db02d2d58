/*
 * Hands a blob to `saveFile` and stays busy until that settles. A failure is reported to the log
 * and told in a toast, after which the button can be pressed again.
 */
import { Download } from 'lucide-react'
import { type ComponentProps, useState } from 'react'
import { useTranslation } from '@/i18n'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { saveFile } from '@/shared/utils/io/saveFile'
import { Button } from './Button'

interface DownloadButtonProps extends Omit<ComponentProps<typeof Button>, 'onClick'> {
  blob: Blob
  fileName: string
  onSaved?: () => void
}

/** Saves a file on the device. */
export function DownloadButton({ blob, fileName, onSaved, children, ...rest }: DownloadButtonProps) {
  const { t } = useTranslation()
  const [busy, setBusy] = useState(false)
  const handleClick = async () => {
    setBusy(true)
    try {
      const { status } = await saveFile(blob, fileName)
      // Any other status that comes back without an error ends quietly, with neither the callback
      // nor a toast.
      if (status === 'saved') onSaved?.()
    } catch (error) {
      reportError({ message: `"${fileName}" could not be saved`, error, source: 'DownloadButton' })
      showToast({
        type: 'error',
        code: 'FILE_NOT_SAVED',
        message: t('ui.download.failed', '{name} was not saved. Try again.', { name: fileName }),
      })
    } finally {
      setBusy(false)
    }
  }
  // The click handler stands after the spread, so passed props can't replace it; a passed `icon`
  // or `busy` does win.
  return (
    <Button icon={Download} busy={busy} {...rest} onClick={() => void handleClick()}>
      {children ?? t('ui.download.label', 'Download')}
    </Button>
  )
}
