interface VaultTabsProps<Id> {
  label: string;
  tabs: readonly { id: Id; label: string; count?: number }[];
  current: Id;
  onChoose: (id: Id) => void;
}

export function VaultTabs<Id extends string>({ label, tabs, current, onChoose }: VaultTabsProps<Id>) {
  return (
    <div className="vault-tabs" role="tablist" aria-label={label}>
      {tabs.map((tab) => (
        <button
          key={tab.id}
          type="button"
          role="tab"
          aria-selected={tab.id === current}
          onClick={() => onChoose(tab.id)}
        >
          {tab.label}
          {tab.count !== undefined && <small>{tab.count}</small>}
        </button>
      ))}
    </div>
  );
}
