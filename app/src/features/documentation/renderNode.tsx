/*
 * Decides for each node of a parsed document what React draws. `renderNode` is called with the
 * node and draws its children through `renderChildren`; headings, links, code, tables and strong
 * words get components of their own, and `next()` leaves the rest to the library. HTML takes a
 * separate path: a few tags become elements or components, and the others are shown as the text
 * they were written as.
 */
import { type MarkdownToJSX, RuleType } from 'markdown-to-jsx'
import type { ReactNode } from 'react'
import { ShortcutKeys } from '@/shared/components/ShortcutKeys'
import { scrollToAnchor } from '@/shared/utils/scrollToAnchor'
import { isShortcutAction } from '@/shared/utils/shortcuts'
import { CodeBlock } from './CodeBlock'
import { DocumentationLink } from './DocumentationLink'
import { DocumentStamps } from './DocumentStamps'
import { Drawing } from './Drawing'
import { ScreenWord } from './ScreenWord'
import { ScrollBox } from './ScrollBox'

type Node = MarkdownToJSX.ASTNode
type HtmlNode = MarkdownToJSX.HTMLNode | MarkdownToJSX.HTMLSelfClosingNode
type Key = MarkdownToJSX.State['key']

/**
 * Children win over a node's own text, so nested marks are joined: "Press **Save** now" gives
 * "Press Save now".
 */
const textOf = (node: Node): string => {
  if ('children' in node && node.children?.length) return node.children.map(textOf).join('')
  if ('text' in node) return node.text ?? ''
  return ''
}

/**
 * Looks at every depth, as a link may stand within bold words. Only Markdown links count, not an
 * `a` written as HTML.
 */
const hasLink = (nodes: readonly Node[]): boolean =>
  nodes.some((node) => node.type === RuleType.link || ('children' in node && hasLink(node.children ?? [])))

/** Whoever presses a heading has its address. */
export function renderHeading(
  { id, level, children }: Pick<MarkdownToJSX.HeadingNode, 'id' | 'level' | 'children'>,
  content: ReactNode,
  key: Key,
) {
  const Heading = `h${level}` as const
  if (level === 1) {
    // The stamps follow the title as a sibling, not within it. An array needs keys, hence the
    // fixed "stamps" beside the heading's own key.
    return [
      <h1 key={key} id={id}>
        {content}
      </h1>,
      <DocumentStamps key="stamps" />,
    ]
  }
  // An anchor must not contain another one, so a heading that has a link keeps its content as it
  // is. The id is encoded for the address only; the element keeps it plain.
  return (
    <Heading key={key} id={id}>
      {hasLink(children) ? (
        content
      ) : (
        <a href={`#${encodeURIComponent(id)}`} onClick={scrollToAnchor}>
          {content}
        </a>
      )}
    </Heading>
  )
}

/** HTML as somebody wrote it, such as "<feature>" in a path. */
function htmlText(node: HtmlNode, content: ReactNode, key: Key) {
  // Builds a string, not props: React shows it as characters, so an attribute written here never
  // reaches an element.
  const attributes = Object.entries(node.attrs ?? {}).map(([name, value]) => ` ${name}="${value}"`)
  const opening = `<${node.tag}${attributes.join('')}>`
  if (node.type === RuleType.htmlSelfClosing) return opening
  return (
    <span key={key}>
      {opening}
      {node.children?.length ? content : node.text}
      {`</${node.tag}>`}
    </span>
  )
}

/** Documents use little HTML. All else is text: it neither runs nor loads anything. */
function renderHtml(node: HtmlNode, content: ReactNode, key: Key): ReactNode {
  const { tag, attrs } = node
  // Of the attributes only `href` of a link and `align` of a div are read; the others are dropped
  // for the tags listed here.
  switch (tag) {
    case 'a':
      return (
        <DocumentationLink key={key} href={attrs?.href}>
          {content}
        </DocumentationLink>
      )
    case 'br':
      return <br key={key} />
    case 'kbd': {
      const keys = textOf(node)
      // A `kbd` whose text names a shortcut action is drawn as the keys of that action; other text
      // stays as it was typed.
      return isShortcutAction(keys) ? (
        <ShortcutKeys key={key} action={keys} />
      ) : (
        <kbd key={key}>{content}</kbd>
      )
    }
    case 'b':
      return <b key={key}>{content}</b>
    case 'i':
      return <i key={key}>{content}</i>
    case 'div':
      return (
        <div key={key} className={attrs?.align === 'center' ? 'is-centered' : undefined}>
          {content}
        </div>
      )
    default:
      return htmlText(node, content, key)
  }
}

/** How the parts of a document look that are more than their plain element. */
export const renderNode: MarkdownToJSX.Options['renderRule'] = (next, node, renderChildren, state) => {
  const { key } = state
  switch (node.type) {
    case RuleType.htmlComment:
      return null
    case RuleType.htmlBlock:
    case RuleType.htmlSelfClosing: {
      // Self-closing tags may have no children, and `renderChildren` needs a list.
      const children = 'children' in node ? (node.children ?? []) : []
      return renderHtml(node, renderChildren(children, state), key)
    }
    case RuleType.heading:
      return renderHeading(node, renderChildren(node.children, state), key)
    case RuleType.link:
      return (
        <DocumentationLink key={key} href={node.target ?? undefined} title={node.title}>
          {renderChildren(node.children, state)}
        </DocumentationLink>
      )
    case RuleType.textFormatted:
      // Other formatted text, such as emphasis, keeps the library's element.
      return node.tag === 'strong' ? (
        <ScreenWord key={key} text={textOf(node)}>
          {renderChildren(node.children, state)}
        </ScreenWord>
      ) : (
        next()
      )
    case RuleType.image: // A picture of another server would tell it who reads here.
      return node.alt
    case RuleType.codeBlock:
      // The language of a code block selects the component: "drawing" hands its text over as SVG,
      // anything else is shown as code.
      if (node.lang === 'drawing') return <Drawing key={key} svg={node.text} />
      return <CodeBlock key={key} language={node.lang} text={node.text} />
    case RuleType.table:
      return <ScrollBox key={key}>{next()}</ScrollBox>
    default:
      return next()
  }
}
