/*
 * Turns the registered accounting settings into links, in the order the registry gives them. The
 * id at the end of each path is the one by which AccountingSettingsRoute finds the page, and a
 * page without an icon gets the gear.
 */
import { ChevronRight, Settings } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '@/i18n'
import { useAccountingSettings } from '@/shared/contexts/registries'
import './PageLinks.css'

/** All pages of the accounting settings, one below the other. */
export function PageLinks() {
  const { t } = useTranslation()
  return (
    <nav
      className="ui-card accounting-pages"
      aria-label={t('navigation.pages.accountingSettings', 'Accounting Settings')}
    >
      {useAccountingSettings().map(({ id, titleKey, title, icon: Icon = Settings }) => (
        <Link key={id} to={`/settings/accounting/${id}`}>
          <Icon />
          <span className="grow">{t(titleKey, title)}</span>
          <ChevronRight />
        </Link>
      ))}
    </nav>
  )
}
