/*
 * Leads through the sections of a sheet one at a time, with time, place, people and wrap in a card
 * above them. The step is kept here as an index into `sections`, and the marks, the title, the
 * fields and the buttons below all follow from it. Data and actions come from the parent; the
 * fields of a section change the sheet through the props passed on to them.
 */
import { ChevronLeft, Eye, FileDown } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { CoEdited } from '@/shared/components/collab/CoEdited'
import type { SectionProps } from '../sections/sectionProps'
import { type BuilderSection, lockIdOf } from './sheetSections'
import './StepView.css'

interface StepViewProps {
  sections: readonly BuilderSection[]
  /**
   * Handed unchanged to whichever section is open.
   */
  props: SectionProps
  /** What everybody asks first. */
  answer: { time: string; place: string; peopleCount: number; wrap: string }
  onPreview: () => void
  onExport: () => void
  /** Leads to publishing again, while the crew reads an older sheet. */
  renewal?: ReactNode
  children?: ReactNode
}

/** The builder on a phone: the answer on top, below it one step at a time. */
export function StepView({ sections, props, answer, onPreview, onExport, renewal, children }: StepViewProps) {
  const { t, tPlural } = useTranslation()
  const [step, setStep] = useState(0)
  const current = sections[step]
  // On the first step this reads index -1, which is undefined, so no back button appears; `next`
  // ends the last step in the same way.
  const before = sections[step - 1]
  const next = sections[step + 1]
  // Covers an empty list, and one that has become shorter than the step. It stands after the
  // hooks, which must run on each render.
  if (!current) return null
  const go = (to: number) => {
    setStep(to)
    // The next step would otherwise open at the scroll position of the one before, perhaps in the
    // middle of its fields.
    window.scrollTo({ top: 0 })
  }
  const people = tPlural('callSheet.steps.crew', answer.peopleCount, {
    one: '{count} person',
    other: '{count} people',
  })
  // Appears in one spot at a time: beside Preview while steps remain, and as the main button in
  // the bar on the last one. A renewal takes the spot beside Preview, so export then waits for the
  // last step.
  const exportButton = (
    <Button variant={next ? 'default' : 'primary'} icon={FileDown} className="grow" onClick={onExport}>
      {t('callSheet.export', 'Export call sheet')}
    </Button>
  )
  // On the third of five steps the index is 2: marks 0 and 1 are done, mark 2 is current, and the
  // title says "Step 3 of 5". The marks can be tapped in whatever order, so done means only that a
  // step lies before the current one.
  return (
    <div className="sheet-steps">
      <div className="step-marks">
        {sections.map(({ id, title }, index) => (
          <button
            key={id}
            type="button"
            aria-label={title}
            aria-current={index === step ? 'step' : undefined}
            className={index < step ? 'is-done' : undefined}
            onClick={() => go(index)}
          />
        ))}
      </div>
      <div className="ui-card step-answer">
        <b>{answer.time || '--:--'}</b>
        <div className="grow">
          <p className="clip">{answer.place || t('callSheet.steps.noPlace', 'No place yet')}</p>
          <p className="muted clip">
            {[answer.wrap && `${t('callSheet.times.wrap', 'Wrap')} ${answer.wrap}`, people]
              .filter(Boolean)
              .join(', ')}
          </p>
        </div>
      </div>
      <div className="step-paper">
        <Button icon={Eye} onClick={onPreview}>
          {t('callSheet.preview.open', 'Preview')}
        </Button>
        {/* The last step leads there by itself. */}
        {renewal || (next && exportButton)}
      </div>
      {children}
      <section aria-labelledby="sheet-step">
        <div className="step-title">
          <h2 id="sheet-step">{current.title}</h2>
          <span className="muted">
            {t('callSheet.steps.position', 'Step {step} of {total}', {
              step: step + 1,
              total: sections.length,
            })}
          </span>
        </div>
        <CoEdited key={current.id} id={lockIdOf(props.sheet.id, current)}>
          <div className="step-fields">
            <current.Section {...props} />
          </div>
        </CoEdited>
      </section>
      <div className="step-bar">
        {before && (
          <Button icon={ChevronLeft} onClick={() => go(step - 1)}>
            {before.title}
          </Button>
        )}
        {next ? (
          <Button variant="primary" className="grow" onClick={() => go(step + 1)}>
            {t('callSheet.steps.next', 'Next: {section}', { section: next.title })}
          </Button>
        ) : (
          exportButton
        )}
      </div>
    </div>
  )
}
