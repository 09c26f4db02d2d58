import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'

interface DriftNoticeProps {
  /** What has changed, a sentence each. */
  lines: readonly string[]
  onTake: () => void
}

/** After a long pause everything is new: then the number says enough. */
const shownLines = 6

/** Says above a sheet what the project says differently by now, and takes it over. */
export function DriftNotice({ lines, onTake }: DriftNoticeProps) {
  const { t } = useTranslation()
  const rest = lines.length - shownLines
  return (
    <Notice
      tone="warning"
      title={t('callSheet.sync.drift', 'The project has changed since this sheet was written.')}
      actions={
        <Button size="sm" onClick={onTake}>
          {t('callSheet.sync.take', 'Take over')}
        </Button>
      }
    >
      <ul>
        {lines.slice(0, shownLines).map((line) => (
          <li key={line}>{line}</li>
        ))}
        {rest > 0 && <li>{t('callSheet.drift.more', 'and {count} more', { count: rest })}</li>}
      </ul>
    </Notice>
  )
}
