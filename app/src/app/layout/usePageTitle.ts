import { useLocation } from 'react-router'
import { useTranslation } from '@/i18n'
import { findRoute } from '../routes/routeTable'

/** What the page at the current address is called. */
export function usePageTitle(): string {
  const { t } = useTranslation()
  const route = findRoute(useLocation().pathname)
  return route ? t(route.titleKey, route.title) : t('errors.notFound.title', 'Page not found')
}
