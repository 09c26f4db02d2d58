/*
 * Draws a progress bar for the PDF; without a max, value runs from 0 to 1.
 */
import { useTranslation } from '@/i18n'

export function ExportProgress({ value }: { value: number }) {
  const { t } = useTranslation()
  return (
    <progress
      className="export-progress"
      value={value}
      aria-label={t('workspace.export.busy', 'Making the PDF')}
    />
  )
}
