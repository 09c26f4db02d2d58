import { useTranslation } from '@/i18n'
import { Segmented } from '@/shared/components'
import { useTopLine } from '@/shared/contexts/topLine'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import { AdminGate } from './AdminGate'
import { CrashList } from './CrashList'
import { RatingList } from './RatingList'
import { ReportList } from './ReportList'
import { RuntimeList } from './RuntimeList'
import { UsageAnalyticsTab } from './usage/UsageAnalyticsTab'

const views = {
  reports: ReportList,
  crashes: CrashList,
  runtimes: RuntimeList,
  ratings: RatingList,
  usage: UsageAnalyticsTab,
}
type View = keyof typeof views

/** What people write and send to those who run this installation. */
export default function AdminFeedbackRoute() {
  const { t } = useTranslation()
  const title = t('navigation.pages.adminFeedback', 'Feedback')
  return (
    <AdminGate title={title}>
      <AdminFeedbackReview title={title} />
    </AdminGate>
  )
}

function AdminFeedbackReview({ title }: { title: string }) {
  const { t } = useTranslation()
  const [asked, setView] = useSearchParamsState('view', 'reports')
  const view: View = Object.hasOwn(views, asked) ? (asked as View) : 'reports'
  const ShownView = views[view]
  const titles: Record<View, string> = {
    reports: t('admin.reports.title', 'Reports'),
    crashes: t('admin.crashes.title', 'Crashes'),
    runtimes: t('admin.runtimes.title', 'Runtimes'),
    ratings: t('admin.ratings.title', 'Ratings'),
    usage: t('admin.usage.title', 'Usage'),
  }
  useTopLine({ title, subtitle: titles[view], parent: '/help/knowledge-base' })
  return (
    <ShownView
      title={title}
      tabs={
        <Segmented
          pills
          className="admin-pills"
          label={title}
          value={view}
          onChange={setView}
          segments={Object.entries(titles).map(([value, label]) => ({ value: value as View, label }))}
        />
      }
    />
  )
}
