import { Copy } from 'lucide-react'
import { writeText } from '@/data/native'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { Button } from './Button'

/** Puts a text that stands beside it on the clipboard. */
export function CopyButton({ text, label }: { text: string; label?: string }) {
  const { t } = useTranslation()
  const copy = () =>
    writeText(text).then(
      () => void showToast({ type: 'success', message: t('ui.copied', 'Copied') }),
      () => {}, // The text can still be selected by hand.
    )
  return (
    <Button icon={Copy} onClick={() => void copy()}>
      {label ?? t('general.copy', 'Copy')}
    </Button>
  )
}
