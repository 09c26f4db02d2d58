import { ChevronRight, Settings } from 'lucide-react'
import { useSyncExternalStore } from 'react'
import { Link, useLocation } from 'react-router'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { partsFor } from '@/shared/contexts/partsFor'
import type { SettingsSection } from '@/shared/contexts/registries'
import { useActiveSectionId } from '@/shared/hooks/ui/useActiveSectionId'
import './SettingsNav.css'

const noIds: readonly string[] = []
const idsOfParts = new WeakMap<SettingsSection, readonly string[]>()

/** The ids of a section's cards. The list stays the same object, since a new one starts the watching anew. */
function partIds(section: SettingsSection): readonly string[] {
  const known = idsOfParts.get(section)
  if (known) return known
  const ids = section.parts?.map(({ id }) => id) ?? noIds
  idsOfParts.set(section, ids)
  return ids
}

const isAtEnd = () => window.scrollY + window.innerHeight >= document.documentElement.scrollHeight - 2

function subscribeToScroll(listener: () => void) {
  window.addEventListener('scroll', listener, { passive: true })
  return () => window.removeEventListener('scroll', listener)
}

function usePartInView(ids: readonly string[]): string | null {
  const inView = useActiveSectionId(ids)
  const followed = useLocation().hash.slice(1)
  // The last cards never reach the upper part of the window: there the link that somebody followed counts.
  const isLinkMeant = useSyncExternalStore(subscribeToScroll, isAtEnd)
  return isLinkMeant && ids.indexOf(followed) > ids.indexOf(inView ?? '') ? followed : inView
}

interface SettingsNavProps {
  sections: readonly SettingsSection[]
  active: SettingsSection
  /** The cards of the active section are on the page. */
  isShown: boolean
}

/** The sections, with the cards of the open one below it. */
export function SettingsNav({ sections, active, isShown }: SettingsNavProps) {
  const { t } = useTranslation()
  const isSignedIn = useAuthContext().auth.status === 'signedIn'
  const shownParts = partsFor(active, isSignedIn)
  const activePart = usePartInView(isShown && shownParts.length ? partIds(active) : noIds)
  return (
    <nav aria-label={t('settings.nav', 'Settings sections')}>
      {sections.map((section) => {
        const { id, titleKey, title, icon: Icon = Settings } = section
        return (
          <div key={id}>
            <Link
              to={`?section=${id}`}
              className="nav-item"
              aria-current={section === active ? 'page' : undefined}
            >
              <Icon />
              <span className="clip">{t(titleKey, title)}</span>
            </Link>
            {section === active && shownParts.length > 0 && (
              <ul>
                {shownParts.map((part) => (
                  <li key={part.id}>
                    <Link
                      to={`?section=${id}#${part.id}`}
                      aria-current={part.id === activePart ? 'location' : undefined}
                    >
                      {t(part.titleKey, part.title)}
                    </Link>
                  </li>
                ))}
              </ul>
            )}
          </div>
        )
      })}
    </nav>
  )
}

/** The sections alone, for phones. */
export function SettingsList({ sections }: { sections: readonly SettingsSection[] }) {
  const { t } = useTranslation()
  return (
    <nav className="ui-card list" aria-label={t('settings.nav', 'Settings sections')}>
      {sections.map(({ id, titleKey, title, icon: Icon = Settings }) => (
        <Link key={id} to={`?section=${id}`}>
          <Icon />
          <span className="grow">{t(titleKey, title)}</span>
          <ChevronRight />
        </Link>
      ))}
    </nav>
  )
}
