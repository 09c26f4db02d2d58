import { Link, Outlet } from 'react-router'
import { mainId } from './AppLayout'
import { Brand } from './Brand'

/** Around pages for people without an account: the logo and the page. */
export function PublicLayout() {
  return (
    <div className="flex min-h-dvh flex-col">
      <header className="p-4">
        <Link to="/" className="inline-flex items-center gap-2.5 text-[17px] font-semibold">
          <Brand size={24} />
          Kelvora
        </Link>
      </header>
      <main id={mainId} tabIndex={-1} className="flex flex-1 flex-col focus:[box-shadow:none]">
        <Outlet />
      </main>
    </div>
  )
}
