import { X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { useEscapeToClose } from '@/shared/hooks/ui/useEscapeToClose'
import { IconButton } from './Button'

interface BulkBarProps {
  /** How many rows are selected; without any the bar is gone. */
  count: number
  onClear: () => void
  /** Buttons for what can be done with them. */
  children: ReactNode
}

/** Floats at the bottom while rows are selected; Escape clears the selection. */
export function BulkBar({ count, onClear, children }: BulkBarProps) {
  const { t, tPlural } = useTranslation()
  useEscapeToClose(onClear, count > 0)
  if (count === 0) return null
  return (
    <div className="ui-bulk" role="toolbar" aria-label={t('ui.bulk.label', 'Selected rows')}>
      <b aria-live="polite">
        {tPlural('ui.bulk.count', count, { one: '{count} selected', other: '{count} selected' })}
      </b>
      <div className="actions">{children}</div>
      <IconButton icon={X} label={t('ui.bulk.clear', 'Clear selection')} onClick={onClear} />
    </div>
  )
}
