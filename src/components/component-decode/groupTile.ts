import type { SubItem } from '@contract/records/plan'

interface GroupTile { icon: string, kind: string, src?: string, caption: string }

/** What the tile of a group's entry shows; nothing for an entry of a kind that groups don't draw. */
export function groupTile(entry: SubItem): GroupTile | undefined {
  switch (entry.type) {
    case 'location':
      return { icon: 'jianzhujing', kind: '地点', src: entry.value.img, caption: entry.value.name }
    case 'delicacy':
      return { icon: 'meishi', kind: '美食', src: entry.value.list[0]?.img, caption: entry.value.title }
    case 'bigImg':
      return { icon: 'datumoshi', kind: '大图', src: entry.value.list[0], caption: '' }
  }
}
