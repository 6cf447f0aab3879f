/** What a comment says where it stands in a line of text: it may be a picture alone. */
export const inWords = (content: string) => content || '[图片]'
