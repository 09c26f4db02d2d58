/*
 * Shows one section of the settings, chosen by the address: first by its section parameter, then
 * by its hash, which may name a section or a card in one. Without a match, a wide window takes the
 * first section and a phone shows the list. The section's content loads lazily; once it is there,
 * WhenShown reports its id up to SettingsRoute, which passes this on to the navigation, and
 * scrolls to the card that the hash names.
 */
import { Suspense, useEffect, useMemo, useState } from 'react'
import { useLocation, useSearchParams } from 'react-router'
import { useTranslation } from '@/i18n'
import { SeoHead, Skeleton } from '@/shared/components'
import { LegalLinks } from '@/shared/components/LegalLinks'
import { SectionErrorBoundary } from '@/shared/components/SectionErrorBoundary'
import { TourHint } from '@/shared/components/TourHint'
import { type SettingsSection, useSettingsSections } from '@/shared/contexts/registries'
import { useTopLine } from '@/shared/contexts/topLine'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { SettingsList, SettingsNav } from './components/SettingsNav'
import './SettingsRoute.css'

/** The section that the address names, by itself or by one of its cards. */
function findSection(sections: readonly SettingsSection[], name: string | null, part: string) {
  // The parameter wins over the hash: "?section=a#b" opens section a if it exists, even where card
  // b belongs to another. An unknown name is no error, as the hash is tried next.
  const named = sections.find(({ id }) => id === name)
  return (
    named ??
    sections.find(({ id, parts }) => id === part || parts?.some((candidate) => candidate.id === part))
  )
}

/** Phones show the list of sections first; wider windows have it beside the section. */
export default function SettingsRoute() {
  const { t } = useTranslation()
  const sections = useSettingsSections()
  const isPhone = useMediaQuery('(max-width: 767px)')
  const [parameters] = useSearchParams()
  // "#cards" gives "cards"; without a hash this is empty, and nothing is scrolled to.
  const part = useLocation().hash.slice(1)
  const section =
    findSection(sections, parameters.get('section'), part) ?? (isPhone ? undefined : sections[0])
  // Lags behind the chosen section while its content loads, so isShown below is true only once
  // both agree.
  const [shownId, setShownId] = useState<string | null>(null)
  const pageTitle = t('navigation.pages.settings', 'Settings')
  const title = section && t(section.titleKey, section.title)
  // On a phone the open section puts its own title in the top line, with the list as its parent.
  useTopLine(isPhone && title ? { title, parent: '/settings' } : { title: pageTitle })

  return (
    <div className="settings">
      <SeoHead title={title ?? pageTitle} />
      {isPhone ? (
        <TourHint tour={section?.tour} />
      ) : (
        <header className="ui-page-header">
          <div>
            <h1>{pageTitle}</h1>
            <TourHint tour={section?.tour} />
          </div>
        </header>
      )}
      {!section && <SettingsList sections={sections} />}
      {section && (
        <div className="columns">
          {!isPhone && <SettingsNav sections={sections} active={section} isShown={shownId === section.id} />}
          <SectionPage key={section.id} section={section} part={part} onShown={setShownId} />
        </div>
      )}
      <footer>
        <LegalLinks />
      </footer>
    </div>
  )
}

interface SectionPageProps {
  section: SettingsSection
  part: string
  onShown: (id: string) => void
}

/**
 * SettingsRoute gives this the section's id as its key, so another section starts afresh and an
 * error caught in the last one doesn't linger.
 */
function SectionPage({ section, part, onShown }: SectionPageProps) {
  const { t } = useTranslation()
  const title = t(section.titleKey, section.title)
  // Must stay the same between renders: React would take a new lazy component for another type,
  // mount the content again and lose its state.
  const Content = useMemo(() => lazyWithRetry(section.load, { componentName: section.id }), [section])
  return (
    <section className="cards" aria-label={title}>
      <SectionErrorBoundary t={t} label={title}>
        <Suspense fallback={<Skeleton height={160} />}>
          <Content />
          <WhenShown id={section.id} part={part} onShown={onShown} />
        </Suspense>
      </SectionErrorBoundary>
    </section>
  )
}

/** Stands behind the content, so that its cards are on the page by now. */
function WhenShown({ id, part, onShown }: { id: string } & Omit<SectionPageProps, 'section'>) {
  const { key } = useLocation()
  // Shares the Suspense boundary with the content, so on first showing this effect waits until the
  // content's code has loaded.
  useEffect(() => onShown(id), [id, onShown])
  // biome-ignore lint/correctness/useExhaustiveDependencies: following the same link again scrolls again
  useEffect(() => {
    // After the page has gone to its top, as it does for a new address.
    const frame = part ? requestAnimationFrame(() => document.getElementById(part)?.scrollIntoView()) : 0
    // Keeps a frame from scrolling after the part has changed or the section is gone. Without a
    // part the handle is 0, which no request returns, so cancelling it does nothing.
    return () => cancelAnimationFrame(frame)
  }, [part, key])
  return null
}
