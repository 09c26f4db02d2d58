// blocks: what can be made.
import { commentsOf } from '../comments.mjs'

export default () =>
  commentsOf('tools/docs/blocks', ['Write after `made:`', 'You get'], (comment) => {
    const [call, ...text] = comment.split(': ')
    return [`\`${call}\``, text.join(': ')]
  })
