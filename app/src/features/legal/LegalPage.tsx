/*
 * Lays out a legal text: links to the other legal pages, a table of contents, and the text with
 * its date, summary and sections. The id of a section ties everything together, as it is the
 * target of the link, the anchor in the page and the key by which the current place is marked. Ids
 * therefore have to be unique within a text.
 */
import type { LucideIcon } from 'lucide-react'
import { type ReactNode, useMemo } from 'react'
import { useTranslation } from '@/i18n'
import { LegalLinks } from '@/shared/components/LegalLinks'
import { Reading } from '@/shared/components/Reading'
import { useActiveSectionId } from '@/shared/hooks/ui/useActiveSectionId'
import { useHashTarget } from '@/shared/hooks/ui/useHashTarget'
import { scrollToAnchor } from '@/shared/utils/scrollToAnchor'
import './LegalPage.css'

export interface LegalText {
  /** The whole text in a few lines. */
  summary?: readonly { icon: LucideIcon; text: ReactNode }[]
  /** The ids of sections are the same in all languages, so that a link leads to its place in each. */
  sections: readonly { id: string; title: string; text: ReactNode }[]
}

/**
 * The text and the facts of its page come apart, so that a route can spread a whole LegalText of
 * the chosen language into the props.
 */
interface LegalPageProps extends LegalText {
  title: string
  /** "YYYY-MM-DD" */
  changedOn?: string
  /** Stands above the sections. */
  children?: ReactNode
}

/**
 * The day is read as midnight UTC and also written in UTC. In the local time of New York,
 * "2026-06-27" would otherwise read June 26.
 */
export function LegalPage({ title, changedOn, summary = [], sections, children }: LegalPageProps) {
  const { t, locale } = useTranslation()
  // Keeps the same list of ids for as long as the sections are the same array, so the hook that
  // follows the reader does not get a new list on each render.
  const ids = useMemo(() => sections.map(({ id }) => id), [sections])
  const active = useActiveSectionId(ids)
  useHashTarget()

  // Built once and placed twice, in the side column and in the foldable block above the text. Both
  // places need more than one section, since a list with a single link would lead nowhere new.
  const contents = (
    <ol>
      {sections.map((section) => (
        <li key={section.id}>
          <a
            href={`#${section.id}`}
            aria-current={section.id === active ? 'location' : undefined}
            onClick={scrollToAnchor}
          >
            {section.title}
          </a>
        </li>
      ))}
    </ol>
  )
  return (
    <div className="legal">
      <aside>
        <nav className="legal-pages" aria-label={t('legal.pages', 'Legal pages')}>
          <LegalLinks />
        </nav>
        {sections.length > 1 && (
          <nav className="legal-contents desk" aria-label={t('legal.contents', 'Contents')}>
            {contents}
          </nav>
        )}
      </aside>
      <div className="ui-card legal-paper">
        <Reading>
          <h1>{title}</h1>
          {changedOn && (
            <p className="legal-date">
              {t('legal.changedOn', 'Last changed {date}', { date: formatLongDay(changedOn, locale) })}
            </p>
          )}
          {summary.length > 0 && (
            <ul className="legal-summary">
              {summary.map(({ icon: Icon, text }, index) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: they never move
                <li key={index}>
                  <Icon />
                  <span>{text}</span>
                </li>
              ))}
            </ul>
          )}
          {sections.length > 1 && (
            <details className="legal-contents">
              <summary>{t('legal.contents', 'Contents')}</summary>
              {contents}
            </details>
          )}
          {children}
          {sections.map((section) => (
            <section key={section.id} id={section.id}>
              <h2>{section.title}</h2>
              {section.text}
            </section>
          ))}
        </Reading>
      </div>
    </div>
  )
}

/** "July 11, 2026" */
const formatLongDay = (day: string, locale: string) =>
  new Date(day).toLocaleDateString(locale === 'de' ? 'de-DE' : 'en-US', {
    dateStyle: 'long',
    timeZone: 'UTC',
  })
