export interface WalkthroughStep {
  id: string
  title: string
  content: string
  tip?: string
  /** An emoji, for which the card draws an icon. */
  icon?: string
  /** The `data-tour` of what is lit. */
  target?: string
  /** The address of the step's page; ":projectId" is the open project, or else the one edited last. */
  route?: string
  action?: 'highlight'
  /** What the person does to go on. */
  waitFor?: { event: 'click' | 'focus' | 'input' | 'change'; target: string }
  kind?: 'welcome'
  /** A pose of the figure, which other tours than the first one show for such steps only. */
  mascot?: string
  /** Left out where the screen has no such thing. */
  only?: 'wide' | 'sidebar' | 'bottom-bar' | 'keys'
}

export interface Walkthrough {
  id: string
  title: string
  description: string
  /** "manual", or the occasion on which it is offered. */
  trigger: string
  /** The tour that is recommended before this one. */
  prerequisite?: string
  steps: readonly WalkthroughStep[]
}

/** What lists say of a tour: its steps load when somebody takes it. */
export interface WalkthroughSummary extends Omit<Walkthrough, 'steps'> {
  steps: readonly Pick<WalkthroughStep, 'only'>[]
}

export const firstTour = 'first-time-setup'
