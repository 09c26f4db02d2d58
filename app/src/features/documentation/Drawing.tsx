import { ScrollBox } from './ScrollBox'
import './Drawing.css'

/** What the build drew. It alone writes blocks of this kind (`withDrawings`), so nobody else's HTML gets here. */
export const Drawing = ({ svg }: { svg: string }) => (
  <ScrollBox isDrawing>
    {/* biome-ignore lint/security/noDangerouslySetInnerHtml: see above */}
    <div className="documentation-drawing" dangerouslySetInnerHTML={{ __html: svg }} />
  </ScrollBox>
)
