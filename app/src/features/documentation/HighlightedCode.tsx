import bash from 'highlight.js/lib/languages/bash'
import json from 'highlight.js/lib/languages/json'
import sql from 'highlight.js/lib/languages/sql'
import typescript from 'highlight.js/lib/languages/typescript'
import { createLowlight } from 'lowlight'
import type { ReactNode } from 'react'

const lowlight = createLowlight({ bash, json, sql, typescript })

type Tree = ReturnType<typeof lowlight.highlight>['children'][number]

function toElement(node: Tree, index: number): ReactNode {
  if (node.type === 'text') return node.value
  if (node.type !== 'element') return null
  const names = node.properties.className
  return (
    <span key={index} className={Array.isArray(names) ? names.join(' ') : undefined}>
      {node.children.map(toElement)}
    </span>
  )
}

export default function HighlightedCode({ language, text }: { language: string; text: string }) {
  if (!lowlight.registered(language)) return text
  return lowlight.highlight(language, text).children.map(toElement)
}
