import { Lock } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Tooltip } from '..'

/** Stands beside a field that no longer changes, and says why. */
export function LockedFieldHint({ text: reason }: { text?: string }) {
  const { t } = useTranslation()
  const text =
    reason ?? t('invoices.editor.lockedField.generic', 'Locked — this field can no longer be edited.')
  return (
    <Tooltip content={text}>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: by keyboard, too, people learn why a field is locked */}
      <span role="img" aria-label={text} tabIndex={0} className="inline-flex align-middle text-quiet">
        <Lock size={14} />
      </span>
    </Tooltip>
  )
}
