import { Link, Outlet, useLocation } from 'react-router'
import { LegalLinks } from '@/shared/components/LegalLinks'
import { findRoute } from '../routes/routeTable'
import { Brand } from './Brand'
import { mainId } from './mainPart'
import { PublicHeader } from './PublicHeader'
import './PublicLayout.css'

/** Around pages for people without an account: the logo, the page, and who is behind it. */
export default function PublicLayout() {
  const isForReading = findRoute(useLocation().pathname)?.entryPage === 'whole'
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
      <main id={mainId} tabIndex={-1}>
        <Outlet />
      </main>
      <footer>
        <LegalLinks />
      </footer>
    </div>
  )
}
