import type { LucideIcon } from 'lucide-react'
import { createStore } from 'zustand/vanilla'

export interface PageAction {
  /**
   * The paper that the page makes, and the step that comes next where that is another one. A fallback is the paper of
   * pages that have none. "own" is a blue button that the page shows itself. What is "beside" the next step stands there
   * only on phones and tablets, where the page has no room for it.
   */
  place: 'paper' | 'next' | 'beside' | 'fallback' | 'own'
  label: string
  icon?: LucideIcon
  disabledReason?: string
  isBusy?: boolean
  /** What a press is about, where it leads to the next one of its kind: a double tap then counts once. */
  meaning?: string
  /** A menu of the page offers this paper, too: it has a button only where nothing else is blue. */
  isInMenu?: boolean
  /** The page is about this paper: phones show it at their foot, and not in a menu alone. */
  isDocked?: boolean
  /** Gets the button that was pressed, for a menu that opens there. */
  run: (button?: Element) => void
}

interface PageActions {
  actions: readonly PageAction[]
  /** Parts of the page whose code still loads: until they stand, nobody knows its paper. */
  loading: number
}

/** What the open page offers to the frame around it. */
export const pageActions = createStore<PageActions>(() => ({ actions: [], loading: 0 }))

/** Offers an action of the page. Answers how to take it back. */
export function offerPageAction(action: PageAction): () => void {
  pageActions.setState(({ actions }) => ({ actions: [...actions, action] }))
  return () =>
    pageActions.setState(({ actions }) => ({ actions: actions.filter((other) => other !== action) }))
}

export function notePageLoading(): () => void {
  const count = (change: number) => pageActions.setState(({ loading }) => ({ loading: loading + change }))
  count(1)
  return () => count(-1)
}

const latest = ({ actions }: PageActions, place: PageAction['place']) =>
  actions.findLast((action) => action.place === place)

export const paperOf = (state: PageActions) => latest(state, 'paper') ?? latest(state, 'fallback')
export const nextStepOf = (state: PageActions) => latest(state, 'next')
export const besideOf = (state: PageActions) => latest(state, 'beside')
/** Whether a blue button in the middle of the page says this already. */
export const isOffered = ({ actions }: PageActions, label: string | undefined) =>
  actions.some((action) => action.place === 'own' && action.label === label)
export const hasOwnButton = (state: PageActions) => latest(state, 'own') !== undefined

/** The paper that stands at the foot of phones: beside what is there already, or because the page is about it. */
export function dockedPaperOf(state: PageActions): PageAction | undefined {
  const paper = paperOf(state)
  return besideOf(state) || paper?.isDocked ? paper : undefined
}
