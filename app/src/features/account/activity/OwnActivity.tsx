/*
 * Shows what a person did in shared projects, with filters above a paged list and an export menu
 * in the head. One `choice` state drives both outputs: the filter controls replace it,
 * `toOwnFilter` turns it into a filter for the server, and the list and the export take that same
 * filter. Without consent to cloud sync, the export, the filters and the list give way to a link
 * to the consents.
 */
import { activityKeptForDays } from '@common/activityKeptForDays'
import { ArrowLeft, FileDown } from 'lucide-react'
import { useMemo, useState } from 'react'
import { Link } from 'react-router'
import { useCloudSyncConsent } from '@/data/auth'
import { getWholeOwnActivity } from '@/data/collab/activity/ownActivity'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, Menu, Notice } from '@/shared/components'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { useLongTask } from '@/shared/hooks/ui/useLongTask'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { toIsoDay } from '@/shared/utils/dates'
import { ActivityFilters } from './ActivityFilters'
import { firstChoice, toOwnFilter } from './activityChoice'
import { activityFile } from './activityFile'
import { OwnActivityList } from './OwnActivityList'
import './OwnActivity.css'

/**
 * Must hold no hash of its own, since `#consents` is appended to it below.
 */
const account = '/settings?section=account'

/** What the person did in all shared projects, as the server keeps it. */
export default function OwnActivity({ uid }: { uid: string }) {
  const { t, locale } = useTranslation()
  const offline = useOfflineReason()
  const { status } = useCloudSyncConsent(uid)
  // Just these two answers hide the log. With any other status, the list and the export are drawn.
  const hasNoLog = status === 'missing' || status === 'withdrawn'
  // Its JSON is also the `key` of the list, so another choice mounts a new list, and the state of
  // a "Load more" under the old filter is not carried over.
  const [choice, setChoice] = useState(firstChoice)
  // The memo fixes what "now" means until the choice changes. `from` is exact to the millisecond
  // and the filter is part of the query key in `useOwnActivity`, so a new `Date.now()` on each
  // render would make a new key and load again each time.
  const filter = useMemo(() => toOwnFilter(choice, Date.now()), [choice])
  const { isRunning, run } = useLongTask('OwnActivity')
  const save = (format: 'json' | 'csv') =>
    void run(
      async () => {
        // Asked for anew with the filter and not taken from the list, which holds just the pages
        // loaded so far.
        const rows = await getWholeOwnActivity(uid, filter)
        // The format doubles as the file extension, so 'csv' gives a name that ends in `.csv`.
        return exportFile(activityFile(t, rows, { format, locale }), `activity-log-${toIsoDay()}.${format}`)
      },
      t('settings.yourData.notSaved', 'The file was not saved. Try again.'),
    )

  return (
    <section className="own-activity" aria-labelledby="own-activity">
      <Link className="ui-button link" to={account}>
        <ArrowLeft />
        {t('settings.sections.account', 'User / Account')}
      </Link>
      <header>
        <h2 id="own-activity">{t('account.activity.title', 'Activity log')}</h2>
        {!hasNoLog && (
          <Menu
            trigger={
              <Button icon={FileDown} busy={isRunning} disabledReason={offline}>
                {t('account.activity.export', 'Export filtered activity')}
              </Button>
            }
            items={[
              { label: 'JSON', onSelect: () => save('json') },
              { label: 'CSV', onSelect: () => save('csv') },
            ]}
          />
        )}
      </header>
      {hasNoLog ? (
        <EmptyState
          illustration="list"
          title={t('account.activity.noSync.title', 'The activity log needs cloud sync')}
          description={t(
            'account.activity.noSync.text',
            'Without it, the server keeps nothing of what you do.',
          )}
        >
          <Link className="ui-button" to={`${account}#consents`}>
            {t('account.consents.title', 'Consents')}
          </Link>
        </EmptyState>
      ) : (
        <>
          <Notice>
            {t(
              'account.activity.kept',
              'What you did in shared projects is deleted after {days} days. Export it to keep it for longer.',
              { days: activityKeptForDays },
            )}
          </Notice>
          <ActivityFilters choice={choice} onChange={setChoice} />
          <OwnActivityList key={JSON.stringify(choice)} uid={uid} filter={filter} />
        </>
      )}
    </section>
  )
}
