/*
 * Shows somebody what would be sent along with a report, each detail with its real text and a
 * checkbox. The choice itself belongs to the parent: this component gets it as chosen and hands
 * back a new list through onChange.
 */
import { collectSystemInfo, type ReportDetail, reportDetails } from '@/data/bug-reports'
import type { Translate } from '@/i18n'
import { Checkbox } from '@/shared/components'
import { getErrorReports } from '@/shared/services/logger'
import { detectBrowser, detectOperatingSystem } from '@/shared/utils/userAgent'

interface ReportDetailsProps {
  from: string
  chosen: readonly ReportDetail[]
  onChange: (details: ReportDetail[]) => void
  t: Translate
}

/** All that goes along with a report, to be read and left out. */
export function ReportDetails({ from, chosen, onChange, t }: ReportDetailsProps) {
  // The last 50 entries: of 120 these are the 71st to the 120th. The count in the title is taken
  // after the cut, so it agrees with the lines shown.
  const errors = getErrorReports().slice(-50)
  const titles: Record<ReportDetail, string> = {
    version: t('help.support.details.version', 'Version'),
    device: t('help.support.details.device', 'Browser and screen'),
    page: t('help.support.details.page', 'The page you came from'),
    errors: t('help.support.details.errors', 'Latest notes of the application ({count})', {
      count: errors.length,
    }),
  }
  const { app_version: version, url } = collectSystemInfo(from)
  // Keyed by ReportDetail like the titles, so a new kind of detail won't compile until it has
  // both.
  const texts: Record<ReportDetail, string | undefined> = {
    version,
    device: t('help.support.details.deviceText', '{browser} on {system}, window of {width} × {height}', {
      browser: detectBrowser(navigator.userAgent) || t('help.support.details.browser', 'Browser'),
      system:
        detectOperatingSystem(navigator.userAgent) || t('help.support.details.system', 'another system'),
      width: innerWidth,
      height: innerHeight,
    }),
    page: url,
    errors: errors.map(({ message }) => message).join('\n'),
  }
  // A detail with no text, such as errors when nothing was logged, gets no checkbox. The onChange
  // below still filters the full reportDetails: this keeps their fixed order whatever was clicked
  // first, and leaves the choice of a detail that isn't offered as it was.
  const offered = reportDetails.filter((detail) => texts[detail])
  return (
    <fieldset className="support-details">
      <legend>{t('help.support.details.title', 'This goes along')}</legend>
      {offered.map((detail) => (
        <Checkbox
          key={detail}
          checked={chosen.includes(detail)}
          onChange={(isChosen) =>
            onChange(reportDetails.filter((each) => (each === detail ? isChosen : chosen.includes(each))))
          }
        >
          <span>
            {titles[detail]}
            <small>{texts[detail]}</small>
          </span>
        </Checkbox>
      ))}
    </fieldset>
  )
}
