/*
 * Wraps the search page so that pulling it down syncs data, and gives it a translated title that
 * search engines are told not to index.
 */
import { useTranslation } from '@/i18n'
import { PullToRefresh, SeoHead } from '@/shared/components'
import { SearchPage } from './SearchPage'

/** Searches everything that lies on this device. */
export default function SearchRoute() {
  const { t } = useTranslation()
  return (
    <>
      <SeoHead title={t('search.title', 'Search')} noindex />
      <PullToRefresh t={t} ariaLabel={t('pullToRefresh.search', 'Pull to sync data')}>
        <SearchPage />
      </PullToRefresh>
    </>
  )
}
