import { Link } from 'react-router'
import type { CameraTool } from '../kit'
import './ToolCard.css'

/** A tool on the hub, with what it last answered on this device. */
export function ToolCard({ path, Picture, useCard }: CameraTool) {
  const { name, detail, result } = useCard()
  return (
    <Link to={path} className="ui-card camera-tool-card">
      <svg viewBox="0 0 320 132" aria-hidden="true">
        <Picture />
      </svg>
      <span className="text">
        <b>{name}</b>
        <span className="clip">{detail}</span>
        {result && <span className="last">{result}</span>}
      </span>
    </Link>
  )
}
