import { type MouseEvent, useId } from 'react'
import { useStore } from 'zustand'
import { useTranslation } from '@/i18n'
import { useHasDock } from '@/shared/hooks/ui/useHasDock'
import {
  besideOf,
  dockedPaperOf,
  hasOwnButton,
  nextStepOf,
  type PageAction,
  pageActions,
  paperOf,
} from '@/shared/services/pageActions'
import { Button, type ButtonVariant, IconButton } from './Button'
import './PageActions.css'

const propsOf = ({ icon, isBusy, disabledReason, run }: PageAction) => ({
  icon,
  busy: isBusy,
  disabledReason,
  onClick: ({ currentTarget }: MouseEvent<Element>) => run(currentTarget),
})

/** The page's paper beside its next step, where one word of its name has room. */
function PaperBeside({ paper, isOff }: { paper: PageAction; isOff?: boolean }) {
  const { t } = useTranslation()
  return (
    <Button
      aria-label={paper.label}
      title={paper.label}
      disabled={isOff}
      data-tour="page-paper"
      {...propsOf(paper)}
    >
      {paper.label.includes('PDF') ? 'PDF' : t('ui.export', 'Export')}
    </Button>
  )
}

/**
 * The one blue button of a page, as it registered it by `usePageExport`: its next step, or else its paper. Where the page
 * itself shows a blue button, that is what is missing first: the next step is a plain one, and the paper an icon.
 */
export function PageActions({ namesPaper = false }: { namesPaper?: boolean }) {
  const paper = useStore(pageActions, paperOf)
  const next = useStore(pageActions, nextStepOf)
  const isOwn = useStore(pageActions, hasOwnButton)
  // The page that comes may have another one.
  const isLoading = useStore(pageActions, ({ loading }) => loading > 0)
  return (
    <>
      {paper &&
        (next || isOwn ? (
          paper.isInMenu ? null : namesPaper ? (
            <PaperBeside paper={paper} isOff={isLoading} />
          ) : (
            <PaperIcon variant="default" />
          )
        ) : (
          <Button variant="primary" disabled={isLoading} data-tour="page-paper" {...propsOf(paper)}>
            {paper.label}
          </Button>
        ))}
      {next && (
        <Button
          variant={isOwn ? 'default' : 'primary'}
          data-tour="page-action"
          meaning={next.meaning}
          {...propsOf(next)}
        >
          {next.label}
        </Button>
      )}
    </>
  )
}

/**
 * The blue button of a project's tab. Its place is as wide on each of them, so that nothing beside it moves; where the
 * tab itself has a blue button, this is a plain one.
 */
export function TabAction() {
  const paper = useStore(pageActions, paperOf)
  const next = useStore(pageActions, nextStepOf)
  const isOwn = useStore(pageActions, hasOwnButton)
  const isLoading = useStore(pageActions, ({ loading }) => loading > 0)
  // While a tab loads, the gear list stands in for a paper that it may have of its own: the button would change its word.
  const isKnown = !isLoading || paper?.place !== 'fallback'
  const action = next ?? (isKnown ? paper : undefined)
  return (
    <div className="ui-tab-action">
      {action && (
        <Button
          variant={isOwn ? 'default' : 'primary'}
          disabled={isLoading && !next}
          data-tour={next ? 'page-action' : 'page-paper'}
          meaning={action.meaning}
          {...propsOf(action)}
        >
          {action.label}
        </Button>
      )}
    </div>
  )
}

/** The button for the page's paper in a dialog that shows it. */
export function PagePaperButton() {
  const paper = useStore(pageActions, paperOf)
  return (
    paper && (
      <Button variant="primary" {...propsOf(paper)}>
        {paper.label}
      </Button>
    )
  )
}

/** The button for the page's paper, where there is no room for words. */
export function PaperIcon({ variant }: { variant?: ButtonVariant }) {
  const paper = useStore(pageActions, paperOf)
  const isLoading = useStore(pageActions, ({ loading }) => loading > 0)
  if (!paper?.icon) return null
  return (
    <IconButton
      variant={variant}
      label={paper.label}
      disabled={isLoading}
      data-tour="page-paper"
      {...propsOf(paper)}
      icon={paper.icon}
    />
  )
}

/**
 * The page's next step above the bar at the foot of phones and tablets, and in words what is missing for it. Where
 * nothing is left to do, its paper stands there: beside the preview, and on pages that are about it. These keep it
 * beside their next step, too.
 */
export function PageDock() {
  const preview = useStore(pageActions, besideOf)
  const paper = useStore(pageActions, dockedPaperOf)
  const step = useStore(pageActions, nextStepOf)
  const next = step ?? paper
  const isOwn = useStore(pageActions, hasOwnButton)
  const id = useId()
  const hasRoom = useHasDock()
  if (!hasRoom || (!next && !preview)) return null
  return (
    <section className="page-dock" aria-label={(next ?? preview)?.label}>
      {next?.disabledReason && <p id={id}>{next.disabledReason}</p>}
      <div>
        {step && paper?.isDocked ? (
          <PaperBeside paper={paper} />
        ) : (
          preview && <Button {...propsOf(preview)}>{preview.label}</Button>
        )}
        {next && (
          <Button
            variant={isOwn ? 'default' : 'primary'}
            data-tour={next === paper ? 'page-paper' : 'page-action'}
            aria-describedby={next.disabledReason && id}
            meaning={next.meaning}
            {...propsOf(next)}
            disabledReason={undefined}
            aria-disabled={Boolean(next.disabledReason)}
          >
            {next.label}
          </Button>
        )}
      </div>
    </section>
  )
}
