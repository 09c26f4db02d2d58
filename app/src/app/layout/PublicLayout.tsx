/*
 * Surrounds the public pages with a header, the server's line, the page and a footer. The route
 * table decides between two forms: pages for reading get the full header and links to help and
 * documentation, the others only the brand. `LegalLinks` stand below both.
 */
import { Link, Outlet, useLocation } from 'react-router'
import { useTranslation } from '@/i18n'
import { LegalLinks } from '@/shared/components/LegalLinks'
import { useHasPage } from '@/shared/contexts/registries'
import { findRoute } from '../routes/routeTable'
import { Brand } from './Brand'
import { mainId } from './mainPart'
import { PublicHeader } from './PublicHeader'
import { ServerLine } from './ServerLine'
import './PublicLayout.css'

/** Around pages for people without an account: the logo, the page, and who is behind it. */
export default function PublicLayout() {
  // A path without a route gives `undefined` here and so gets the short header.
  const isForReading = findRoute(useLocation().pathname)?.entryPage === 'whole'
  const { t } = useTranslation()
  // Asked on every page because hooks cannot depend on a condition; the footer uses both answers
  // on reading pages only.
  const hasHelp = useHasPage('/help/*')
  const hasDocuments = useHasPage('/documentation/*')
  return (
    <div className="public">
      {isForReading ? (
        <PublicHeader />
      ) : (
        <header className="p-4">
          <Link to="/" className="public-brand">
            <Brand size={24} />
            Kelvora
          </Link>
        </header>
      )}
      <ServerLine />
      <main id={mainId} tabIndex={-1}>
        <Outlet />
      </main>
      <footer>
        {isForReading && hasHelp && <Link to="/help">{t('navigation.pages.help', 'Help')}</Link>}
        {isForReading && hasDocuments && (
          <Link to="/documentation">{t('navigation.pages.documentation', 'Documentation')}</Link>
        )}
        <LegalLinks />
      </footer>
    </div>
  )
}
