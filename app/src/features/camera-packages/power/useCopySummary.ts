/*
 * Turns a camera's power summary into plain text and puts it on the clipboard. The hook supplies
 * the translator and returns an async function; that function builds the text, awaits the write
 * and then shows a toast for success or failure. Lines without a value are filtered out, so the
 * text has no gaps.
 */
import { describeFigures, formatRuntime, formatWatts, judgedText, powerStatuses } from '@/data/devices'
import { writeText } from '@/data/native'
import { type Translate, useTranslation } from '@/i18n'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import type { PoweredCamera } from './AllCamerasPower'
import { plannedBatteries } from './plannedBatteries'

/** A camera's power in a few lines, for a message to the rental house. */
function summaryText(t: Translate, poweredCamera: PoweredCamera): string {
  const { name, cameraPackage, summary } = poweredCamera
  const { totalWatts, runtimeHours } = summary
  const { camera, battery, batteryCount } = cameraPackage
  // Undefined when the package has no battery, which drops the battery line below even if a count
  // is stored.
  const batteries = plannedBatteries(poweredCamera)
  // The label has to match the source of the number: "(10h)" belongs to the calculated need, not
  // to a count someone entered.
  const batteryLabel =
    batteryCount === undefined
      ? t('powerSummary.metric.batteryCount', 'Batteries (10h)')
      : t('powerSummary.batteries', 'Batteries')
  const { pinStatus, dtapStatus, dtapAvailable } = powerStatuses(t, summary)
  return [
    t('powerSummary.heading', 'Power Summary'),
    `${t('powerSummary.totalDraw', 'Total Draw')}: ${[`${formatWatts(totalWatts)} W`, describeFigures(t, summary).missing].filter(Boolean).join(', ')}`,
    runtimeHours && `${t('powerSummary.metric.runtime', 'Runtime')}: ${formatRuntime(runtimeHours)}`,
    batteries && `${batteryLabel}: ${batteries}`,
    `${name}: ${[camera, battery].filter(Boolean).join(', ')}`,
    [judgedText(t, pinStatus), dtapAvailable && judgedText(t, dtapStatus)].filter(Boolean).join(' '),
  ]
    .filter(Boolean)
    .join('\n')
}

/** Copies a camera's power summary and says whether that worked. */
export function useCopySummary() {
  const { t } = useTranslation()
  return async (camera: PoweredCamera): Promise<void> => {
    // Building the text is inside the try as well, so an error there also ends in the log and the
    // error toast.
    try {
      await writeText(summaryText(t, camera))
      showToast({
        type: 'success',
        message: t('powerSummary.actions.copySuccess', 'Summary copied to clipboard.'),
      })
    } catch (error) {
      reportError({ message: 'Copy to clipboard failed', error, source: 'PowerSummaryTab' })
      showToast({ type: 'error', message: t('powerSummary.actions.copyError', 'Unable to copy summary.') })
    }
  }
}
