import './ProgressBar.css'

interface ProgressBarProps {
  value: number
  /** Where it ends. */
  max?: number
  label: string
}

/** How far long work has come, from 0 to 1 or to `max`. */
export const ProgressBar = ({ value, max = 1, label }: ProgressBarProps) => (
  <progress className="ui-progress" value={value} max={max} aria-label={label} />
)
