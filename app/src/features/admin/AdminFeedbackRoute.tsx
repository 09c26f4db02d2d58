import { useTranslation } from '@/i18n'
import { Segmented } from '@/shared/components'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import { AdminGate } from './AdminGate'
import { RatingList } from './RatingList'
import { ReportList } from './ReportList'
import { RuntimeList } from './RuntimeList'
import { UsageAnalyticsTab } from './usage/UsageAnalyticsTab'

const views = { reports: ReportList, runtimes: RuntimeList, ratings: RatingList, usage: UsageAnalyticsTab }
type View = keyof typeof views

/** What people write and send to those who run this installation. */
export default function AdminFeedbackRoute() {
  const { t } = useTranslation()
  const [asked, setView] = useSearchParamsState('view', 'reports')
  const view: View = Object.hasOwn(views, asked) ? (asked as View) : 'reports'
  const ShownView = views[view]
  const title = t('navigation.pages.adminFeedback', 'Feedback')
  return (
    <AdminGate title={title}>
      <ShownView
        title={title}
        tabs={
          <Segmented
            label={title}
            value={view}
            onChange={setView}
            segments={[
              { value: 'reports', label: t('admin.reports.title', 'Reports') },
              { value: 'runtimes', label: t('admin.runtimes.title', 'Runtimes') },
              { value: 'ratings', label: t('admin.ratings.title', 'Ratings') },
              { value: 'usage', label: t('admin.usage.title', 'Usage') },
            ]}
          />
        }
      />
    </AdminGate>
  )
}
