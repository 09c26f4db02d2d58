import { Suspense } from 'react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '@/i18n'
import { Segmented, SeoHead } from '@/shared/components'
import { PageSkeleton } from '@/shared/components/PageSkeleton'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { DirectoryPage } from './directory/DirectoryPage'

const CrewPage = lazyWithRetry(async () => ({ default: (await import('./crew/CrewPage')).CrewPage }), {
  componentName: 'CrewPage',
})

/** The address book, and beside it whoever works with the user again and again. */
export default function ContactsRoute() {
  const { t } = useTranslation()
  const [search, setSearch] = useSearchParams()
  const isCrew = search.get('tab') === 'crew'
  const tabs = (
    <Segmented
      label={t('contacts.view', 'View')}
      value={isCrew ? 'crew' : 'directory'}
      onChange={(view) => setSearch(view === 'crew' ? { tab: 'crew' } : {})}
      segments={[
        { value: 'directory', label: t('contacts.directory', 'Directory') },
        { value: 'crew', label: t('contacts.crew', 'Crew') },
      ]}
    />
  )
  return (
    <>
      <SeoHead title={t('contacts.title', 'Contacts')} />
      {isCrew ? (
        <Suspense fallback={<PageSkeleton />}>
          <CrewPage tabs={tabs} />
        </Suspense>
      ) : (
        <DirectoryPage tabs={tabs} />
      )}
    </>
  )
}
