/** Parts a text at what stands between single quotes: words of the screen. */
export const HelpText = ({ text }: { text: string }) =>
  text.split(/'([^']+)'/).map((piece, index) =>
    index % 2 ? (
      // biome-ignore lint/suspicious/noArrayIndexKey: a piece is its place in the text
      <b key={index} className="on-screen">
        {piece}
      </b>
    ) : (
      piece
    ),
  )
