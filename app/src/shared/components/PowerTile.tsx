import { OctagonAlert, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { classNames } from '@/shared/utils/classNames'
import { StatusMark } from './Status'
import './PowerTile.css'

interface PowerTileProps {
  caption: ReactNode
  /** Within the rating, close to it, or over it; "unknown" where a value is missing. */
  level: 'ok' | 'near' | 'over' | 'unknown'
  /** The result in large type, such as "OK" or "Near limit". */
  verdict: ReactNode
  /** The result as a sentence. */
  children?: ReactNode
  /** A `Scale`; phones leave it out. */
  scale?: ReactNode
  className?: string
}

/** One power limit and whether it holds. */
export function PowerTile({ caption, level, verdict, children, scale, className }: PowerTileProps) {
  return (
    <section className={classNames('ui-power', level, className)}>
      <div className="caps">{caption}</div>
      <div className="verdict">
        {level === 'near' && <TriangleAlert />}
        {level === 'over' && <OctagonAlert />}
        {level === 'ok' && <StatusMark level="full" />}
        {verdict}
      </div>
      {children && <p>{children}</p>}
      {scale && <div className="scale">{scale}</div>}
    </section>
  )
}
