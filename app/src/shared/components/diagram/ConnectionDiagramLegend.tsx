import { type ConnectorKind, connectorStyles } from '@/data/pdf/briefing/diagram'
import type { Translate } from '@/i18n'
import './diagram.css'

const entries: readonly { kind: ConnectorKind; key: string; label: string }[] = [
  { kind: 'power', key: 'diagram.legendPower', label: 'Power' },
  { kind: 'video', key: 'diagram.legendVideo', label: 'Video' },
  { kind: 'fiz', key: 'diagram.legendFIZ', label: 'FIZ' },
]

/** The swatch shows the rhythm of its line too, which tells the kinds apart without colours. */
function swatch(kind: ConnectorKind): string {
  const { color, dash } = connectorStyles[kind]
  const [on = 0, off = 0] = dash?.split(' ').map(Number) ?? []
  return on
    ? `repeating-linear-gradient(90deg, ${color} 0 ${on}px, transparent ${on}px ${on + off}px)`
    : color
}

export function ConnectionDiagramLegend({ t }: { t: Translate }) {
  return (
    <div
      className="connection-diagram-legend"
      style={{ display: 'flex', gap: '1rem', fontSize: '0.8125rem', color: 'rgb(var(--v2-text-secondary))' }}
    >
      {entries.map(({ kind, key, label }) => (
        <span key={kind} className="inline-flex items-center gap-1.5">
          <span aria-hidden style={{ width: 20, height: 2, borderRadius: 2, background: swatch(kind) }} />
          {t(key, label)}
        </span>
      ))}
    </div>
  )
}
