import { useTranslation } from '@/i18n'
import { formatDate } from '@/shared/utils/dates'
import { useShownDocument } from './documentContext'

/** What the front matter says of the document's age, below its title. */
export function DocumentStamps() {
  const { t } = useTranslation()
  const { lastUpdated, version } = useShownDocument()
  const stamps = [
    lastUpdated &&
      t('documentation.updated', 'Last changed {date}', { date: formatDate(String(lastUpdated)) }),
    version && t('documentation.version', 'Version {version}', { version: String(version) }),
  ].filter(Boolean)
  return stamps.length > 0 && <p className="documentation-stamps muted">{stamps.join(', ')}</p>
}
