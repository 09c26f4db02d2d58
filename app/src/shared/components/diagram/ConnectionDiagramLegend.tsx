import { type ConnectorKind, connectorStyles, diagramLegend } from '@/data/pdf/briefing/diagram'
import type { Translate } from '@/i18n'
import './ConnectionDiagram.css'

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
      {(Object.entries(diagramLegend(t)) as [ConnectorKind, string][]).map(([kind, label]) => (
        <span key={kind} className="inline-flex items-center gap-1.5">
          <span aria-hidden style={{ width: 20, height: 2, borderRadius: 2, background: swatch(kind) }} />
          {label}
        </span>
      ))}
    </div>
  )
}
