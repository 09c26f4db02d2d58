// rules: what the check asks of every document.
import { commentsOf } from '../comments.mjs'

export default () =>
  commentsOf('tools/docs/rules', ['Rule', 'What it asks'], (comment, name) => [name, comment])
