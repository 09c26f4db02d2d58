/*
 * Sorts the steps of a tour by what they ask for and draws the matching badge.
 */
import { BookOpen, Eye, Pointer } from 'lucide-react'
import type { Translate } from '@/i18n'
import type { WalkthroughStep } from './walkthrough'
import './StepTypeBadge.css'

export const STEP_TYPE_BADGES = {
  interactive: {
    color: 'rgb(var(--v2-brand-text))',
    icon: Pointer,
    labelKey: 'help.tour.try',
    fallback: 'Try it!',
  },
  observe: {
    color: 'rgb(var(--v2-text-primary))',
    icon: Eye,
    labelKey: 'help.tour.watch',
    fallback: 'Watch',
  },
  read: {
    color: 'rgb(var(--v2-text-secondary))',
    icon: BookOpen,
    labelKey: 'help.tour.read',
    fallback: 'Read',
  },
}

/**
 * Derived from the table, so a new entry there is a new type at once.
 */
export type StepType = keyof typeof STEP_TYPE_BADGES

/**
 * An awaited action outweighs a target: a step with both is 'interactive', one with just a target
 * 'observe', one with neither 'read'.
 */
export function stepTypeOf({ waitFor, target }: Pick<WalkthroughStep, 'waitFor' | 'target'>): StepType {
  if (waitFor) return 'interactive'
  return target ? 'observe' : 'read'
}

/** Whether a step asks to act, to watch or to read. */
export function StepTypeBadge({ type, t }: { type?: StepType; t: Translate }) {
  // A missing type, or one that isn't in the table at run time, is shown as 'read' instead of
  // failing on undefined.
  const known = type && Object.hasOwn(STEP_TYPE_BADGES, type) ? type : 'read'
  const { color, icon: Icon, labelKey, fallback } = STEP_TYPE_BADGES[known]
  return (
    <span className="tour-badge" style={{ color }}>
      <Icon aria-hidden="true" />
      {t(labelKey, fallback)}
    </span>
  )
}
