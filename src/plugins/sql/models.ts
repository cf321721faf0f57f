/** One end of a foreign key, as seen from the other. */
export interface ForeignKeyModel {
  PrimaryKeyTableName: string;
  PrimaryKeyName: string;
  ReferencesPropertyName: string;
  ReferencesTableName: string;
  /** True for the column that refers to another. */
  IsDestination: boolean;
}

export interface PropertyModel {
  Name: string;
  TableName: string;
  ForeignKey: ForeignKeyModel[];
  IsForeignKey: boolean;
  IsPrimaryKey: boolean;
}

export interface TableModel {
  Name: string;
  Properties: PropertyModel[];
}
