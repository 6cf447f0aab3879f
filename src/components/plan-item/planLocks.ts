/** Who may open a plan, where not everybody may, by its `show_status`. */
export const planLocks: Record<string, string> = { pass: '密码', follow: '追踪' }
