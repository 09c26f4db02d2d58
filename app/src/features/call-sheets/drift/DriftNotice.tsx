import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'

interface DriftNoticeProps {
  /** What has changed, a sentence each. */
  lines: readonly string[]
  onTake: () => void
}

/** After a long pause everything is new: the rest comes with a press. */
const shownAtFirst = 6

/** Says above a sheet what the project says differently by now, and takes it over. */
export function DriftNotice({ lines, onTake }: DriftNoticeProps) {
  const { t } = useTranslation()
  const [isWhole, setIsWhole] = useState(false)
  const shown = isWhole ? lines : lines.slice(0, shownAtFirst)
  const rest = lines.length - shown.length
  return (
    <Notice
      tone="warning"
      title={t('callSheet.sync.drift', 'The project has changed since this sheet was written.')}
      actions={
        <Button data-edits size="sm" onClick={onTake}>
          {t('callSheet.sync.take', 'Take over')}
        </Button>
      }
    >
      <ul>
        {shown.map((line) => (
          <li key={line}>{line}</li>
        ))}
        {rest > 0 && (
          <li>
            <Button variant="link" onClick={() => setIsWhole(true)}>
              {t('callSheet.drift.more', 'and {count} more', { count: rest })}
            </Button>
          </li>
        )}
      </ul>
    </Notice>
  )
}
