import { optimize } from 'svgo'
import { ExternalPackageIconLoader } from 'unplugin-icons/loaders'

/** A screen of the editor has some thirty icons, and each part of one is laid out by itself: as few parts as draw the same. */
function fewerParts(icon: string) {
  const isDrawn = icon.includes('fill="none"') && icon.includes('stroke=')
  const { data } = optimize(icon, {
    multipass: true,
    plugins: [
      'preset-default',
      { name: 'convertShapeToPath', params: { convertArcs: true } },
      // Lines may cross in one path; surfaces would cut holes into each other.
      { name: 'mergePaths', params: { force: isDrawn } },
    ],
  })
  return data.replace(/^(<svg[^>]*)><g([^>]*)>((?:<\w+ [^>]*\/>)+)<\/g><\/svg>$/, '$1$2>$3</svg>')
}

export const iconSets = {
  customCollections: { ...ExternalPackageIconLoader('@iconify-json/lucide'), ...ExternalPackageIconLoader('@iconify-json/solar') },
  transform: fewerParts,
}
