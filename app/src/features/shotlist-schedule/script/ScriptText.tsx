import { type CSSProperties, memo, useMemo } from 'react'
import { layOutScriptText, readScriptText, type ScriptRun } from '@/data/preproduction/script'
import './ScriptText.css'

/** The text of a scene, set as in a script. */
export const ScriptText = memo(function ScriptText({ text }: { text: string | undefined }) {
  const lines = useMemo(() => layOutScriptText(readScriptText(text)), [text])
  return (
    <div className="script-text">
      {lines.map(({ kind, line }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: lines have no name but their place.
        <p key={index} className={kind} data-line={index}>
          {line.map((run, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: neither have their parts.
            <Run key={place} run={run} />
          ))}
        </p>
      ))}
    </div>
  )
})

function Run({ run: { text, bold, italic, underline, mark } }: { run: ScriptRun }) {
  let words = <>{text}</>
  if (underline) words = <u>{words}</u>
  if (italic) words = <i>{words}</i>
  if (bold) words = <b>{words}</b>
  return mark ? <mark style={{ '--mark': mark } as CSSProperties}>{words}</mark> : words
}
