/*
 * Draws the parts of a help topic's section: example, tips, pitfalls, warning, version and list
 * items. The coloured boxes share one frame, Block, and their texts go through HelpText. A part
 * without content renders nothing, so a caller can pass on optional fields of a section unchecked.
 */
import { CircleAlert, CircleCheck, Lightbulb, type LucideIcon, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Translate } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import type { GlossaryEntry, HelpExample, HelpTopicSection } from './data/helpTopic'
import { HelpText } from './HelpText'
import './sectionBlocks.css'

interface BlockProps {
  icon: LucideIcon
  tone: 'info' | 'success' | 'warning'
  title: string
  /**
   * Adds a class that sets a block apart from others of the same tone: WarningBlock and
   * PitfallsBlock are both 'warning', but the first is strong.
   */
  isStrong?: boolean
  children: ReactNode
}

const Block = ({ icon: Icon, tone, title, isStrong, children }: BlockProps) => (
  <div className={classNames('help-block', `is-${tone}`, isStrong && 'is-strong')}>
    <h3>
      <Icon />
      <HelpText text={title} />
    </h3>
    {children}
  </div>
)

/**
 * Gives bare list items without a list around them; the caller picks ol or ul. The text itself is
 * the key, so the texts of one list have to differ.
 */
const Texts = ({ texts }: { texts: readonly string[] }) =>
  texts.map((text) => (
    <li key={text}>
      <HelpText text={text} />
    </li>
  ))

/**
 * Only the title is needed; description, steps and outcome each drop out when empty. The steps are
 * compared with > 0 because React would print the 0 of a bare length.
 */
export const ExampleBlock = ({ example }: { example?: HelpExample }) =>
  example ? (
    <Block icon={Lightbulb} tone="info" title={example.title}>
      {example.description && (
        <p>
          <HelpText text={example.description} />
        </p>
      )}
      {example.steps && example.steps.length > 0 && (
        <ol>
          <Texts texts={example.steps} />
        </ol>
      )}
      {example.outcome && (
        <p>
          <b>
            → <HelpText text={example.outcome} />
          </b>
        </p>
      )}
    </Block>
  ) : null

/**
 * An undefined list and an empty one both give null, so no heading stands above nothing.
 */
export const TipsBlock = ({ tips, t }: Pick<HelpTopicSection, 'tips'> & { t: Translate }) =>
  tips?.length ? (
    <Block icon={CircleCheck} tone="success" title={t('help.tips', 'Tips')}>
      <ul>
        <Texts texts={tips} />
      </ul>
    </Block>
  ) : null

export const PitfallsBlock = ({ pitfalls, t }: Pick<HelpTopicSection, 'pitfalls'> & { t: Translate }) =>
  pitfalls?.length ? (
    <Block icon={TriangleAlert} tone="warning" title={t('help.commonPitfalls', 'Common Pitfalls')}>
      <ul>
        <Texts texts={pitfalls} />
      </ul>
    </Block>
  ) : null

export const WarningBlock = ({ warning, t }: Pick<HelpTopicSection, 'warning'> & { t: Translate }) =>
  warning ? (
    <Block icon={CircleAlert} tone="warning" title={t('help.important', 'Important')} isStrong>
      <p>
        <HelpText text={warning} />
      </p>
    </Block>
  ) : null

export const VersionBadge = ({ version }: { version?: string }) =>
  version ? <small className="help-version">v{version}</small> : null

const GlossaryItem = ({ item: { term, definition } }: { item: GlossaryEntry }) => (
  <span className="help-term">
    <b>{term}</b>
    <span>
      — <HelpText text={definition} />
    </span>
  </span>
)

/**
 * Looks at the term alone: an object with an empty term is no entry and falls through to the JSON
 * output in renderSectionItem.
 */
const isGlossaryEntry = (item: unknown): item is GlossaryEntry =>
  typeof item === 'object' && item !== null && 'term' in item && Boolean(item.term)

/**
 * Takes unknown because items come in several shapes. Text is tried first, then a glossary entry;
 * whatever is left shows as small JSON, so that content of a new shape stays visible instead of
 * vanishing.
 */
export function renderSectionItem(item: unknown, index: number): ReactNode {
  if (typeof item === 'string') {
    return (
      <li key={index}>
        <HelpText text={item} />
      </li>
    )
  }
  if (isGlossaryEntry(item)) {
    return (
      <li key={index} className="help-plain">
        <GlossaryItem item={item} />
      </li>
    )
  }
  return (
    <li key={index}>
      <small className="muted">{JSON.stringify(item)}</small>
    </li>
  )
}
