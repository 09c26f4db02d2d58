/**
 * PDFs can hold these alone: any other picture would fail the whole paper. Files are often named after another kind than they
 * are, so the first bytes count.
 */
export const printableImage = /^data:image\/(png|jpeg);base64,(iVBORw0KGgo|\/9j\/)/
