import { HelpText } from '../HelpText'

/** Names the figure as the look does. */
export const TourText = ({ text, mascot }: { text: string; mascot: string }) => (
  <HelpText text={text.replaceAll('{mascot}', mascot)} />
)
