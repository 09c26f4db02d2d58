import type { Translate } from '@/i18n'
import { tourMeta } from '../tours/tourMeta'
import { pageTitles } from './pageTitles'
import { topicMeta } from './topicMeta'

const projectPath = /^\/(?:project|p)\/[^/?#]+/

/** The page behind an address as `topicMeta` names it: tabs of a project are the same in all projects. */
export function pageAt(address: string): string {
  if (!projectPath.test(address)) return address.replace(/[?#].*/, '')
  return `project/${new URLSearchParams(address.replace(/^[^?]*/, '')).get('tab') ?? 'general'}`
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

/** At most three, so that they are read at a glance; first those that have their place there. */
export const topicsFor = (page: string): string[] =>
  [...topicMeta]
    .filter(([, { pages }]) => pages.some((each) => wholePage(each) === page))
    .sort(([, a], [, b]) => Number(b.pages[0] === page) - Number(a.pages[0] === page))
    .slice(0, 3)
    .map(([id]) => id)

/** The sections of the settings have tours of their own: together they would be a long list. */
export function toursFor(address: string): string[] {
  const { searchParams, hash } = new URL(address, 'https://kelvora.invalid')
  const places = [
    pageAt(address),
    `${pageAt(address)}#${searchParams.get('section') ?? (hash.slice(1) || 'general')}`,
  ]
  return [...tourMeta].flatMap(([id, { page }]) => (places.includes(page) ? id : []))
}
