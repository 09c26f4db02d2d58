import { collectSystemInfo, type ReportDetail, reportDetails } from '@/data/bug-reports'
import type { Translate } from '@/i18n'
import { Checkbox } from '@/shared/components'
import { getErrorReports } from '@/shared/services/logger'

interface ReportDetailsProps {
  from: string
  chosen: readonly ReportDetail[]
  onChange: (details: ReportDetail[]) => void
  t: Translate
}

/** All that goes along with a report, to be read and left out. */
export function ReportDetails({ from, chosen, onChange, t }: ReportDetailsProps) {
  const errors = getErrorReports().slice(-50)
  const titles: Record<ReportDetail, string> = {
    version: t('help.support.details.version', 'Version'),
    device: t('help.support.details.device', 'Browser and screen'),
    page: t('help.support.details.page', 'The page you came from'),
    errors: t('help.support.details.errors', 'Latest notes of the application ({count})', {
      count: errors.length,
    }),
  }
  const textOf = (detail: ReportDetail) => {
    if (detail === 'errors') return errors.map(({ message }) => message).join('\n')
    const { timestamp: _, ...info } = collectSystemInfo(from, [detail])
    return Object.entries(info)
      .map(([name, value]) => `${name.replaceAll('_', ' ')}: ${value}`)
      .join(', ')
  }
  const offered = reportDetails.filter((detail) => textOf(detail))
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
            <small>{textOf(detail)}</small>
          </span>
        </Checkbox>
      ))}
    </fieldset>
  )
}
