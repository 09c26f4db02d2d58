import GithubSlugger from 'github-slugger'
import { type ReactNode, useContext, useDeferredValue, useMemo, useRef } from 'react'
import { useLocation } from 'react-router'
import { useIsNear } from '@/shared/hooks/ui/useIsNear'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { highlightMatches } from '@/shared/utils/searchUtils'
import { SearchedContext } from './documentContext'
import { renderHeading } from './renderNode'

type Draw = (text: string) => ReactNode

interface Section {
  id: string
  level: 2 | 3 | 4 | 5 | 6
  title: string
  text: string
}

/** What stands above the first section, and all sections. Headings of long documents are plain words. */
function splitAtHeadings(text: string) {
  const ids = new GithubSlugger()
  const [opening = '', ...parts] = text.split(/^(?=#{2,6} )/m)
  const sections = parts.map((part): Section => {
    const [heading = '', ...lines] = part.split('\n')
    const [marks = '', ...words] = heading.split(' ')
    const title = words.join(' ')
    return {
      id: ids.slug(title),
      level: marks.length as Section['level'],
      title,
      text: lines.join('\n').trim(),
    }
  })
  return { opening, sections }
}

/** Roughly how high a text will be, so that the page seldom moves below whoever scrolls. */
const heightOf = (text: string) => `${text.split('\n').length * 1.9 + 1.2}em`

/** Whether a text, without the signs that make words bold or code, has what is searched for. */
const hasMatch = (text: string, query: string) =>
  query.trim().length > 1 &&
  highlightMatches(text.replace(/[*`]/g, '').replace(/\s/g, ' '), query).some(({ isMatch }) => isMatch)

function SectionText({ text, isPrinted, draw }: { text: string; isPrinted: boolean; draw: Draw }) {
  const place = useRef<HTMLDivElement>(null)
  const searched = useContext(SearchedContext)
  const isNear = useIsNear(place)
  const isDrawn = isNear || isPrinted || hasMatch(text, searched)
  return (
    <div ref={place} style={isDrawn ? undefined : { height: heightOf(text) }}>
      {isDrawn && draw(text)}
    </div>
  )
}

const firstSections = 20

/** All headings of a text, so that links and the browser's own search find them. The rest is drawn as it comes near. */
export function LongText({ text, draw }: { text: string; draw: Draw }) {
  const { opening, sections } = useMemo(() => splitAtHeadings(text), [text])
  const { hash } = useLocation()
  // The first ones stand while the others are made, unless somebody follows a link to one of these.
  const shown = useDeferredValue(sections, hash ? sections : sections.slice(0, firstSections))
  const isPrinted = useMediaQuery('print')
  return (
    <>
      {draw(opening)}
      {shown.map(({ id, level, title, text }) => [
        renderHeading({ id, level, children: [] }, title, id),
        text && <SectionText key={`${id} text`} text={text} isPrinted={isPrinted} draw={draw} />,
      ])}
    </>
  )
}
