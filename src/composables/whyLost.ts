/** What is said when the phone didn't tell where it is. */
export const whyLost = ({ why }: { why: string }) => why === 'refused' ? '请允许使用您的位置' : '无法获取您的位置'
