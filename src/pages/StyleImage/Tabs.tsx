import './Tabs.css';

interface TabsProps<Tab> {
  label: string;
  tabs: readonly Tab[];
  current: Tab;
  nameOf(tab: Tab): string;
  onChange(tab: NoInfer<Tab>): void;
}

export function Tabs<Tab extends string>({ label, tabs, current, nameOf, onChange }: TabsProps<Tab>) {
  return (
    <div className="style-tabs" role="tablist" aria-label={label}>
      {tabs.map((tab) => (
        <button
          key={tab}
          type="button"
          role="tab"
          aria-selected={tab === current}
          onClick={() => onChange(tab)}
        >
          {nameOf(tab)}
        </button>
      ))}
    </div>
  );
}
