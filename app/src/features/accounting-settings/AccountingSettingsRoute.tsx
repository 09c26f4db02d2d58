/*
 * Picks a settings page from the address and the width of the window, and puts it in the common
 * frame. A known id wins; without one, a window of at least 1024 pixels takes the first registered
 * page, and a narrower one shows the links. The content loads lazily inside the frame, so the
 * title is there before it.
 */
import { Suspense, useMemo } from 'react'
import { useParams } from 'react-router'
import { useTranslation } from '@/i18n'
import { Skeleton } from '@/shared/components'
import { type SettingsSection, useAccountingSettings } from '@/shared/contexts/registries'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { PageLinks } from './PageLinks'
import { SettingsAccountingRoute } from './SettingsAccountingRoute'

/** All that can be set about the books. Phones show the list of pages first; wider windows have it beside the page. */
export default function AccountingSettingsRoute() {
  const { t } = useTranslation()
  const pages = useAccountingSettings()
  const { page: id } = useParams()
  const hasList = useMediaQuery('(min-width: 1024px)')
  // An unknown id is treated like a missing one. With no pages registered, pages[0] is undefined
  // and wide windows get the links too.
  const page = pages.find((candidate) => candidate.id === id) ?? (hasList ? pages[0] : undefined)
  // The key mounts a fresh Page for each id, so no state is carried from one page to the next.
  if (page) return <Page key={page.id} page={page} />
  return (
    <SettingsAccountingRoute title={t('navigation.pages.accountingSettings', 'Accounting Settings')}>
      <PageLinks />
    </SettingsAccountingRoute>
  )
}

function Page({ page }: { page: SettingsSection }) {
  const { t } = useTranslation()
  // A lazy component has to stay the same between renders. Made anew each time, it would mount the
  // content again and lose what was typed there.
  const Content = useMemo(() => lazyWithRetry(page.load, { componentName: page.id }), [page])
  return (
    <SettingsAccountingRoute title={t(page.titleKey, page.title)} isList={page.isList} tour={page.tour}>
      <Suspense fallback={<Skeleton height={160} />}>
        <Content />
      </Suspense>
    </SettingsAccountingRoute>
  )
}
