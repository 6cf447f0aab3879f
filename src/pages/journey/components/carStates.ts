/** How far a car's order is, by its `status`. */
export const carStates = [
  { name: '未支付', colour: '#a85600' },
  { name: '确认路线', colour: '#2263ed' },
  { name: '等待出发', colour: '#08804a' },
  { name: '进行中', colour: '#2263ed' },
  { name: '已完成', colour: '#2263ed' },
] as const
