import { Menu } from '@/components/controls/Menu/Menu';
import { type ImageFilter, imageFilters } from './images';

interface FilterMenuProps {
  filter: ImageFilter;
  onChange: (filter: ImageFilter) => void;
}

export function FilterMenu({ filter, onChange }: FilterMenuProps) {
  const items = (Object.keys(imageFilters) as ImageFilter[]).map((id) => ({
    id,
    label: imageFilters[id],
    checked: id === filter,
    onSelect: () => onChange(id),
  }));
  return (
    <Menu placement="below" items={items}>
      {imageFilters[filter]}
    </Menu>
  );
}
