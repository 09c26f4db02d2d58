import { reportPlaceOf, saveReportOnDrives } from '@/core/data-management'
import { hasDesktopVolumes } from '@/data/desktopShell'
import { checkFsAccessSupport } from '@/data/offloads'
import type { ShootingDay } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'

/** Puts the report beside the cards of its day; null where there is no place for it. */
export function useReportOnDrives(day: ShootingDay): (() => Promise<void>) | null {
  const { t, locale } = useTranslation()
  // The desktop shell names drives by their paths, to which a page can't write.
  const canWrite = checkFsAccessSupport().supported && !hasDesktopVolumes()
  const place = canWrite ? reportPlaceOf(day) : null
  if (!place) return null
  return async () => {
    const { saved, missing } = await saveReportOnDrives(day, place, locale).catch(() => ({
      saved: [],
      missing: place.drives.map(({ label }) => label),
    }))
    if (saved.length) {
      showToast({
        type: 'success',
        message: t('dailyReport.drives.saved', 'Report saved on {drives}', { drives: saved.join(', ') }),
      })
    }
    if (missing.length) {
      showToast({
        type: 'warning',
        message: t(
          'dailyReport.drives.missing',
          'Not saved on {drives}. Plug in what is missing and try again.',
          {
            drives: missing.join(', '),
          },
        ),
      })
    }
  }
}
