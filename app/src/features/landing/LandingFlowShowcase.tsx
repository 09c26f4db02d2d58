import { Check, type LucideIcon } from 'lucide-react'
import type { CSSProperties } from 'react'

interface LandingFlowShowcaseProps {
  steps: readonly { label: string; icon: LucideIcon }[]
  /** Stands below a bar that fills up. */
  footer?: string
}

/** Steps that get their check mark one after the other. A drawing: the text beside it says the same. */
export function LandingFlowShowcase({ steps, footer }: LandingFlowShowcaseProps) {
  return (
    <div className="landing-showcase-stage" aria-hidden="true">
      {steps.map(({ label, icon: Icon }, index) => (
        <div key={label} className="landing-flow-step" style={{ '--landing-flow-i': index } as CSSProperties}>
          <Icon />
          {label}
          <Check className="landing-flow-check" />
        </div>
      ))}
      {footer && (
        <>
          <div className="landing-flow-bar" />
          <p>{footer}</p>
        </>
      )}
    </div>
  )
}
