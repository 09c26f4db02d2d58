/*
 * Draws the row of steps at the top of the wizard, each with its name and what has been answered
 * so far. useStepTexts derives names, answers and done marks from the offload day, and the page
 * uses the same names for its announcements. WizardSlate joins them with the state machine, which
 * says what step is current and which ones may be opened. A press is only reported through onGo;
 * the parent makes the move.
 */
import { type ReactNode, useEffect, useRef } from 'react'
import { useTranslation } from '@/i18n'
import { StatusMark } from '@/shared/components'
import { formatWeekday } from '@/shared/utils/dates'
import { useTemplateName } from '../folders/templateNames'
import type { OffloadDay } from './useOffloadDay'
import type { useWizardStateMachine, WizardStep } from './useWizardStateMachine'
import './WizardSlate.css'

interface StepText {
  name: string
  /**
   * Empty values such as undefined, false or an empty string are fine here: the slate shows a dash
   * for them.
   */
  answer: ReactNode
  /**
   * Tells whether the answer is complete, not whether the step may be entered; that is up to the
   * guards.
   */
  isDone: boolean
}

/** What each step is called, and what it has answered so far. */
export function useStepTexts(offload: OffloadDay): Record<WizardStep, StepText> {
  const { t, tPlural, locale } = useTranslation()
  const nameOf = useTemplateName()
  // Drives count as done only when each chosen one is connected: 2 of 3 leave the step open.
  // Created folders are judged by the connected drives alone, so that step can be done while the
  // drives step isn't.
  const { dataProject, day, template, folders, folderCount, drives, online, missing, hasFolders } = offload
  // Zero stands both for folders without issues and for folders that are not built yet. The review
  // answer therefore looks at folders again before it gives a folder count.
  const issues = folders && !folders.ok ? folders.issues.length : 0
  return {
    'data-project': {
      name: t('dataManagement.step.project', 'Project'),
      answer: dataProject?.name,
      isDone: dataProject !== undefined,
    },
    'shooting-day': {
      name: t('dataManagement.step.day', 'Day'),
      answer: day && (
        <>
          {day.shootDayNumber} <small>{formatWeekday(day.date, locale)}</small>
        </>
      ),
      isDone: day !== undefined,
    },
    'folder-structure': {
      name: t('dataManagement.step.folders', 'Folders'),
      answer: template && nameOf(template),
      isDone: template !== undefined,
    },
    review: {
      name: t('dataManagement.step.review', 'Review'),
      answer: issues
        ? tPlural('dataManagement.review.problems', issues, {
            one: '{count} problem',
            other: '{count} problems',
          })
        : folders &&
          tPlural('dataManagement.review.folders', folderCount, {
            one: '{count} folder',
            other: '{count} folders',
          }),
      isDone: folders?.ok === true,
    },
    drives: {
      name: t('dataManagement.step.drives', 'Drives'),
      answer: drives.map(({ label }) => label).join(', '),
      isDone: drives.length > 0 && online.length === drives.length,
    },
    create: {
      name: t('dataManagement.step.create', 'Create'),
      answer: hasFolders
        ? t('dataManagement.create.done', 'Created')
        : missing.size > 0 && t('dataManagement.create.new', '{count} new', { count: missing.size }),
      isDone: hasFolders,
    },
    transfer: {
      name: t('dataManagement.step.copy', 'Copy'),
      answer:
        day &&
        tPlural('dataManagement.cardCount', day.cards.length, {
          one: '{count} card',
          other: '{count} cards',
        }),
      isDone: false,
    },
  }
}

interface WizardSlateProps {
  texts: Record<WizardStep, StepText>
  /**
   * Only steps, step and canAdvanceTo are used here; moving goes through onGo, so that address and
   * announcement follow.
   */
  wizard: ReturnType<typeof useWizardStateMachine>
  onGo: (step: WizardStep) => void
}

/** Each cell shows a step's answer; a press opens it. */
export function WizardSlate({ texts, wizard, onGo }: WizardSlateProps) {
  const { t } = useTranslation()
  const slate = useRef<HTMLElement>(null)
  const { step } = wizard
  // Phones have no room for all cells: the slate scrolls to the present one.
  // biome-ignore lint/correctness/useExhaustiveDependencies: another step is the reason to look
  useEffect(() => {
    // Finds the cell by the attribute set below, as effects run after the new step is in the DOM.
    // Without aria-current on the current button nothing would scroll.
    const cell = slate.current?.querySelector<HTMLElement>('[aria-current]')
    // Stops half a cell short, which leaves a part of the cell before in view: a cell at 300 that
    // is 100 wide scrolls to 250. For the first cell the target is negative, and the browser stops
    // at 0.
    if (cell) slate.current?.scrollTo({ left: cell.offsetLeft - cell.offsetWidth / 2 })
  }, [step])
  return (
    <nav ref={slate} className="wizard-slate ui-card" aria-label={t('dataManagement.steps', 'Steps')}>
      {wizard.steps.map((id) => {
        // The done mark is held back on the current step, even if its answer is complete.
        const { name, answer, isDone } = texts[id]
        const isCurrent = id === step
        return (
          <button
            key={id}
            type="button"
            aria-current={isCurrent ? 'step' : undefined}
            disabled={!wizard.canAdvanceTo(id)}
            onClick={() => onGo(id)}
          >
            <span className="caps">
              {name}
              {isDone && !isCurrent && <StatusMark level="full" />}
            </span>
            <span className="answer clip">{answer || '–'}</span>
          </button>
        )
      })}
    </nav>
  )
}
