import './ProgressBar.css'

/** How far long work has come, from 0 to 1. */
export const ProgressBar = ({ value, label }: { value: number; label: string }) => (
  <progress className="ui-progress" value={value} aria-label={label} />
)
