/*
 * Draws one section of a help topic from whichever parts it has. The order is fixed here, not by
 * the data: description, items, steps, further text, then example, tips, pitfalls, warning and the
 * topics the section names. The longer texts go through the same component, so quoted screen words
 * and shortcuts look alike throughout.
 */
import type { Translate } from '@/i18n'
import type { HelpTopicSection, TopicSummary } from './data/helpTopic'
import { HelpText } from './HelpText'
import { SectionRelatedTopics } from './RelatedTopics'
import {
  ExampleBlock,
  PitfallsBlock,
  renderSectionItem,
  TipsBlock,
  VersionBadge,
  WarningBlock,
} from './sectionBlocks'

interface TopicSectionProps {
  /**
   * The parts destructured below may be missing; the blocks for examples, tips, pitfalls and
   * warnings are handed their values even then.
   */
  section: HelpTopicSection
  allTopics: readonly TopicSummary[]
  /**
   * Passed on to the related topics, which show nothing without it.
   */
  onNavigate: (topicId: string) => void
  t: Translate
}

export function TopicSection({ section, allTopics, onNavigate, t }: TopicSectionProps) {
  const { title, description, items, steps, content, example, tips, pitfalls, warning, version } = section
  return (
    <section>
      <h2>
        {title} <VersionBadge version={version} />
      </h2>
      {description && (
        <p>
          <HelpText text={description} />
        </p>
      )}
      {items && <ul>{items.map(renderSectionItem)}</ul>}
      {steps && (
        <ol>
          {steps.map((step) => {
            // A step is either a text or a title with a description. 'Press Save' gives that text
            // first and nothing for the rest, so no second paragraph is drawn. The first text is
            // also the React key, so two steps of one section shouldn't begin with the same text.
            const [first, rest] = typeof step === 'string' ? [step] : [step.title, step.description]
            return (
              <li key={first}>
                <HelpText text={first} />
                {rest && (
                  <p>
                    <HelpText text={rest} />
                  </p>
                )}
              </li>
            )
          })}
        </ol>
      )}
      {content && (
        <p>
          <HelpText text={content} />
        </p>
      )}
      <ExampleBlock example={example} />
      <TipsBlock tips={tips} t={t} />
      <PitfallsBlock pitfalls={pitfalls} t={t} />
      <WarningBlock warning={warning} t={t} />
      <SectionRelatedTopics
        relatedTopics={section.relatedTopics}
        allTopics={allTopics}
        onNavigate={onNavigate}
        t={t}
      />
    </section>
  )
}
