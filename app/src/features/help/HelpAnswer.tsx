import { HelpText } from './HelpText'
import './HelpAnswer.css'

/** What a topic answers, short enough for a list. */
export const HelpAnswer = ({ text }: { text: string }) => (
  <span className="help-answer">
    <HelpText text={text} />
  </span>
)
