import type { Translate } from '@/i18n'
import { tourMeta } from '../tours/tourMeta'
import type { TopicSummary } from './helpTopic'
import { pageTitles } from './pageTitles'
import { type TopicMeta, topicMeta } from './topicMeta'

const projectPath = /^\/(?:project|p)\/[^/?#]+/

const partsOf = (address: string) => new URL(address, 'https://kelvora.invalid')

/** The page behind an address as `topicMeta` names it: tabs of a project are the same in all projects. */
export function pageAt(address: string): string {
  if (!projectPath.test(address)) return address.replace(/[?#].*/, '')
  return `project/${partsOf(address).searchParams.get('tab') ?? 'general'}`
}

/** A page may be named with one of its sections: "/settings#backup". */
const wholePage = (page: string) => page.replace(/#.*/, '')

/** Leads to a page. A project's tab opens in the project that somebody came from; without one there is no way. */
export function addressOf(page: string, from: string): string | null {
  if (page.startsWith('/')) return page
  const project = projectPath.exec(from)?.[0]
  return project ? `${project}?tab=${page.replace('project/', '')}` : null
}

export function titleOf(page: string, t: Translate): string | undefined {
  const whole = wholePage(page)
  return Object.hasOwn(pageTitles, whole) ? pageTitles[whole]?.(t) : undefined
}

/** A page without topics of its own has those of the page above it: an open invoice those of "Invoices". */
export function titledPageAt(address: string): string {
  let page = pageAt(address)
  while (page.lastIndexOf('/') > 0 && !Object.hasOwn(pageTitles, page)) page = page.replace(/\/[^/]*$/, '')
  return page
}

/** The settings have one page and many sections: "/settings#backup". */
function sectionAt(address: string): string {
  const { searchParams, hash } = partsOf(address)
  return `${pageAt(address)}#${searchParams.get('section') ?? (hash.slice(1) || 'general')}`
}

/** At most three, so that they are read at a glance; first those that have their place there. */
export function topicsFor(address: string, topics: readonly Pick<TopicSummary, 'id'>[]): string[] {
  const page = titledPageAt(address)
  const section = sectionAt(address)
  const rankOf = ({ pages }: TopicMeta) => {
    if (pages.includes(section)) return 3 + Number(pages[0] === section)
    if (pages[0] === page) return 2
    return Number(pages.includes(page))
  }
  return [...topicMeta]
    .filter(([id, meta]) => rankOf(meta) > 0 && topics.some((topic) => topic.id === id))
    .sort(([, a], [, b]) => rankOf(b) - rankOf(a))
    .slice(0, 3)
    .map(([id]) => id)
}

/** The sections of the settings have tours of their own: together they would be a long list. */
export function toursFor(address: string): string[] {
  const places = [pageAt(address), sectionAt(address)]
  return [...tourMeta].flatMap(([id, { page }]) => (places.includes(page) ? id : []))
}
