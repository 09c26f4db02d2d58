/*
 * Draws one figure above its label; a tone adds a class such as "is-danger", and without one the
 * chip stays plain.
 */
import './StatChip.css'

interface StatChipProps {
  label: string
  value: string | number
  tone?: 'success' | 'danger' | 'warning' | undefined
  testid?: string
}

/** A figure of a report with its label. */
export const StatChip = ({ label, value, tone, testid }: StatChipProps) => (
  <div className={tone ? `stat-chip is-${tone}` : 'stat-chip'} data-testid={testid}>
    <b>{value}</b>
    <small className="clip">{label}</small>
  </div>
)
