/*
 * Makes guided tours and help topics findable in the search of the application. Both kinds take
 * their records from an index built per language, match them by weighted fields and turn a hit
 * into a link to its help page.
 */
import germanTopics from 'virtual:help-index/de'
import englishTopics from 'virtual:help-index/en'
import germanTours from 'virtual:tour-index/de'
import englishTours from 'virtual:tour-index/en'
import { CircleHelp, Route } from 'lucide-react'
import { fieldMatcher, searchKind } from '@/core/search'
import { getLocale } from '@/i18n'
import type { TopicSummary } from './data/helpTopic'
import type { WalkthroughSummary } from './tours/walkthrough'

export const searchKinds = [
  searchKind<WalkthroughSummary>({
    id: 'tour',
    title: (t) => t('help.tour.tours', 'Tours'),
    icon: Route,
    order: 97,
    page: '/help/*',
    // A function, so the language is read when the records are asked for and not when the module
    // loads. Any locale but 'de' gets the English index.
    records: () => (getLocale() === 'de' ? germanTours : englishTours),
    match: fieldMatcher(({ title }: WalkthroughSummary) => [{ key: 'name', value: title, weight: 2 }]),
    toResult: ({ id, title, description }) => ({
      id,
      name: title,
      to: `/help/tours/${id}`,
      place: description,
    }),
  }),
  searchKind<TopicSummary>({
    id: 'helpTopic',
    title: (t) => t('help.topics', 'Topics'),
    icon: CircleHelp,
    order: 98,
    page: '/help/*',
    // The same choice of language as for the tours; topics can also be found by their keywords, at
    // no extra weight.
    records: () => (getLocale() === 'de' ? germanTopics : englishTopics),
    match: fieldMatcher(({ title, keywords }: TopicSummary) => [
      { key: 'name', value: title, weight: 2 },
      { key: 'tags', value: keywords.join(', ') },
    ]),
    toResult: ({ id, title, description }) => ({
      id,
      name: title,
      to: `/help/knowledge-base/${id}`,
      place: description,
    }),
  }),
]
