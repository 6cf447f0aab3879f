/** What a plan is for, by its `plan_type`. */
export const planKinds: Record<string, { text: string, look: string }> = {
  9: { text: '分享', look: 'shared' },
  5: { text: '自用', look: 'own' },
  1: { text: '草稿', look: 'draft' },
}

/** Who may open it, where not everybody may, by its `show_status`. */
export const planLocks: Record<string, string> = { pass: '密码', follow: '追踪' }
