/*
 * Shows the navigation of accounting together with the company whose books are open. Beside the
 * page it is a fixed column with a company menu; inside the menu layout it becomes an entry in the
 * top line that opens a drawer with the same places. Both ways of choosing a company go through
 * `useSwitch`, which changes the company first and then cleans the address. The places themselves
 * depend on the path and on how the company determines its profit.
 */
import { Building2, Check, ChevronLeft, ChevronsUpDown, Settings } from 'lucide-react'
import { Suspense, useEffect, useEffectEvent, useState } from 'react'
import { Link, useLocation, useNavigate } from 'react-router'
import { chooseCompany, useCompanies, useIssuer, useResolvedAccountingProfile } from '@/core/companies'
import { useTranslation } from '@/i18n'
import { Button, Drawer, Menu } from '@/shared/components'
import { useAccountingSettings } from '@/shared/contexts/registries'
import { setTopLineEntry } from '@/shared/contexts/topLine'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { accountingSettings as settingsPath } from '../routes/routeTable'
import { accountingGroups } from './navigation'
import { SidebarLink } from './SidebarLink'
import './AccountingList.css'

/**
 * Fallback titles by group id. The group `paper` has none because it is shown without a heading,
 * so any other new group needs an entry here.
 */
const groupTitles = { sales: 'Sales', costs: 'Costs', money: 'Money', books: 'Books' }

/** The second list. It begins with the company, since whose books these are is read before anything else. */
export default function AccountingList({ isInMenu }: { isInMenu: boolean }) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useState(false)
  const { isMultiCompanyEnabled } = useCompanies()
  const name = useBusinessName()
  const close = () => setIsOpen(false)
  // The column needs no open state; `isOpen` and `close` serve only the drawer below.
  if (!isInMenu) {
    return (
      <aside
        className="second-list accounting-list"
        aria-label={t('accounting.company.books', 'Books of {name}', { name })}
      >
        <CompanyMenu />
        <Places />
      </aside>
    )
  }
  // One click handler on the wrapper covers everything in the drawer. `closest` finds the link or
  // button even when its icon or text was hit, and gives null for the space between, which leaves
  // the drawer open. Choosing a company closes it too, as its rows are buttons.
  return (
    <>
      <CompanyEntry name={name} onOpen={() => setIsOpen(true)} />
      <Drawer
        isOpen={isOpen}
        title={isMultiCompanyEnabled ? t('accounting.company.choose', 'Whose books?') : name}
        onClose={close}
      >
        {/* biome-ignore lint/a11y/noStaticElementInteractions: closes after whatever was chosen in it */}
        {/* biome-ignore lint/a11y/useKeyWithClickEvents: keys click the links and buttons */}
        <div
          className="accounting-list"
          onClick={({ target }) => (target as Element).closest('a, button') && close()}
        >
          {isMultiCompanyEnabled && <CompanyRows />}
          <Places />
        </div>
      </Drawer>
    </>
  )
}

/** The company in the top line of phones and tablets, which opens the list of accounting. */
function CompanyEntry({ name, onOpen }: { name: string; onOpen: () => void }) {
  // The parent passes a new `onOpen` at each render. The effect event calls the latest one without
  // being a dependency, so the entry is not taken away and set again each time.
  const open = useEffectEvent(onOpen)
  // Runs again only when the name changes. The cleanup takes the entry out of the top line, so it
  // does not outlive the accounting pages.
  useEffect(() => {
    setTopLineEntry({ label: name, icon: Building2, onSelect: () => open() })
    return () => setTopLineEntry(null)
  }, [name])
  // Draws nothing here: what it adds appears in the top line.
  return null
}

/**
 * Built once at module level, because a lazy component created during a render would be a new type
 * each time and lose what it had mounted. Entries without `loadCount` yield an empty array, which
 * `flatMap` drops.
 */
const counts = new Map(
  accountingGroups
    .flatMap(({ entries }) => entries)
    .flatMap(({ to, loadCount }) =>
      loadCount ? [[to, lazyWithRetry(loadCount, { componentName: `count of ${to}` })] as const] : [],
    ),
)

/**
 * A place without a count finds nothing in the map and renders nothing. While a count is loading
 * the fallback is empty, so its link can be used right away.
 */
function Count({ of: to }: { of: string }) {
  const Content = counts.get(to)
  return (
    Content && (
      <Suspense fallback={null}>
        <Content />
      </Suspense>
    )
  )
}

/**
 * `||` and not `??`, so that an empty name gets the substitute as well.
 */
function useBusinessName(): string {
  const { t } = useTranslation()
  return useIssuer().name || t('accounting.company.nameless', 'Your business')
}

/** Switches the books. What stood open belongs to the other company. */
function useSwitch() {
  const navigate = useNavigate()
  const { pathname } = useLocation()
  return (id: string) => {
    // The company has to change before the navigation, so that the page is entered with the new
    // books.
    chooseCompany(id)
    // Goes to the bare path, which drops query and hash: `/accounting/list?open=5` becomes
    // `/accounting/list`. Replacing the history entry keeps Back from returning to a record of the
    // other company.
    void navigate(pathname, { replace: true })
  }
}

function CompanyMenu() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const switchTo = useSwitch()
  const { companies, activeCompanyId, isMultiCompanyEnabled } = useCompanies()
  const name = useBusinessName()
  // With several companies enabled, those not archived come first, then a line, then the two links
  // to the settings. Otherwise the list of companies is empty and only the two links remain.
  return (
    <Menu
      align="start"
      trigger={
        <Button className="company" aria-label={t('accounting.company.current', 'Company: {name}', { name })}>
          <span className="clip">{name}</span>
          <ChevronsUpDown />
        </Button>
      }
      items={[
        ...(isMultiCompanyEnabled ? companies : [])
          .filter(({ archivedAt }) => !archivedAt)
          .map((company) => ({
            label: company.name ?? '',
            checked: company.id === activeCompanyId,
            closes: true,
            onSelect: () => switchTo(company.id),
          })),
        isMultiCompanyEnabled && 'line',
        {
          label: t('accounting.company.details', 'Business details'),
          onSelect: () => void navigate(`${settingsPath}/issuer`),
        },
        {
          label: t('accounting.company.several', 'Several companies'),
          onSelect: () => void navigate(`${settingsPath}/companies`),
        },
      ]}
    />
  )
}

function CompanyRows() {
  const switchTo = useSwitch()
  const { companies, activeCompanyId } = useCompanies()
  // Archived companies cannot be chosen here, just as in `CompanyMenu`; the two filters should
  // stay alike.
  const open = companies.filter(({ archivedAt }) => !archivedAt)
  return (
    <div className="companies">
      {open.map(({ id, name }) => (
        <button
          key={id}
          type="button"
          className="nav-item"
          aria-pressed={id === activeCompanyId}
          onClick={() => switchTo(id)}
        >
          <span className="grow clip">{name}</span>
          {id === activeCompanyId && <Check />}
        </button>
      ))}
    </div>
  )
}

function Places() {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const settings = useAccountingSettings()
  // False as well while no profile can be resolved, so the entries marked `isOfBilanz` stay hidden
  // until one says `bilanz`.
  const isBilanz = useResolvedAccountingProfile()?.gewinnermittlungsart === 'bilanz'
  const accounting = t('navigation.pages.accounting', 'Accounting')
  // Anywhere under the settings path the list shows the sections of the settings instead of the
  // groups. The bare path marks the first section as current, since no id stands in the address;
  // otherwise the path must match a section exactly.
  if (pathname.startsWith(settingsPath)) {
    return (
      <nav aria-label={t('navigation.pages.accountingSettings', 'Accounting Settings')}>
        <Link to="/accounting" className="nav-item">
          <ChevronLeft />
          <span>{accounting}</span>
        </Link>
        <p className="caps">{t('navigation.pages.settings', 'Settings')}</p>
        {settings.map(({ id, titleKey, title, icon: Icon = Settings }, index) => (
          <Link
            key={id}
            to={`${settingsPath}/${id}`}
            className="nav-item"
            aria-current={
              pathname === `${settingsPath}/${id}` || (index === 0 && pathname === settingsPath)
                ? 'page'
                : undefined
            }
          >
            <Icon />
            <span className="clip">{t(titleKey, title)}</span>
          </Link>
        ))}
      </nav>
    )
  }
  // Entries marked `isOfBilanz` are filtered out for other ways of determining profit, but the
  // heading of their group stays even if none of its entries is left. Each link gets its count as
  // a child, looked up by the same `to` that the map uses as its key.
  return (
    <nav aria-label={accounting}>
      <div>
        <Link to="/accounting" className="nav-item">
          <ChevronLeft />
          <span>{accounting}</span>
        </Link>
      </div>
      {accountingGroups.map(({ id, entries }) => (
        <div key={id}>
          {id !== 'paper' && <p className="caps">{t(`accounting.group.${id}`, groupTitles[id])}</p>}
          {entries
            .filter((entry) => isBilanz || !entry.isOfBilanz)
            .map((entry) => (
              <SidebarLink key={entry.to} entry={entry}>
                <Count of={entry.to} />
              </SidebarLink>
            ))}
        </div>
      ))}
      <div>
        <Link to={settingsPath} className="nav-item">
          <Settings />
          <span>{t('navigation.pages.settings', 'Settings')}</span>
        </Link>
      </div>
    </nav>
  )
}
