import './ProgressBar.css'

interface ProgressBarProps {
  value: number
  /** The value at which the bar is full. */
  max?: number
  label: string
}

/** How far long work has come, from 0 to 1 or to `max`. */
export const ProgressBar = ({ value, max = 1, label }: ProgressBarProps) => (
  <progress className="ui-progress" value={value} max={max} aria-label={label} />
)
