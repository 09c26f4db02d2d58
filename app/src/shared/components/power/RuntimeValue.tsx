import { splitRuntime } from '@/data/devices'
import { useTranslation } from '@/i18n'

/** "1 h 24 min" with small units; a dash while it is not known. */
export function RuntimeValue({ hours }: { hours: number | undefined }) {
  const { t } = useTranslation()
  if (hours === undefined || !Number.isFinite(hours)) return <span className="muted">–</span>
  const { hours: whole, minutes } = splitRuntime(hours)
  return (
    <>
      {whole}
      <small>{t('powerSummary.unit.hours', 'h')}</small> {minutes}
      <small>{t('powerSummary.unit.minutes', 'min')}</small>
    </>
  )
}
