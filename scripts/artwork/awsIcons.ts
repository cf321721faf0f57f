/**
 * The icons for Amazon's services, by the names of the stencils. Names that stand side by side in a palette have
 * different icons. Several icons, joined with "+", stand in a row.
 */
const areas = [
  // People, devices and places
  `user=account users=account-group authenticated_user=account-check client=monitor mobile_client=cellphone
   internet=cloud-outline internet_alternative=web cloud=cloud management_console=monitor-dashboard marketplace=cart
   office_building=office-building corporate_data_center=domain traditional_server=server servers=server-network
   generic_database=database disk=harddisk tape_storage=cassette cold_storage=snowflake firewall=wall-fire
   ssl_padlock=lock saml_token=ticket-account credentials=card-account-details generic_application=application
   source_code=file-code git_repository=git json_script=code-json programming_language=code-tags sdk=package-variant
   toolkit=toolbox document=file-document documents=file-document-multiple folder=folder folders=folder-multiple
   logs=text-box-outline metrics=chart-line data_table=table data_stream=waves multimedia=multimedia camera=camera
   chat=chat forums=forum alert=alert question=help-circle gear=cog recover=restore calendar=calendar-month
   magnifying_glass=magnify globe=earth virtual_private_cloud=cloud-lock`,
  `illustration_users=account-group illustration_notification=bell-ring illustration_devices=monitor-cellphone
   illustration_desktop=desktop-classic illustration_office_building=office-building-marker`,
  `group_cloud=cloud group_account=account-box group_region=flag-variant group_vpc=cloud-lock
   group_public_subnet=lock-open-variant group_private_subnet=lock group_auto_scaling_group=arrow-expand-all
   group_ec2_instance_contents=chip group_spot_fleet=currency-usd group_elastic_beanstalk_container=sprout
   group_step_functions_workflow=sitemap group_iot_greengrass_deployment=leaf group_server_contents=server
   group_corporate_data_center=domain`,
  // Analytics
  `analytics=google-analytics athena=database-search clean_rooms=broom cloudsearch=cloud-search
   data_exchange=swap-horizontal-bold data_pipeline=pipe datazone=view-dashboard emr=elephant
   entity_resolution=account-convert finspace=finance glue=database-arrow-right glue_databrew=flask kinesis=waves
   kinesis_data_analytics=chart-timeline-variant kinesis_data_firehose=fire-hydrant kinesis_data_streams=wave
   kinesis_video_streams=video-wireless lake_formation=waves-arrow-up managed_streaming_for_kafka=brand:apachekafka
   opensearch_service=brand:opensearch quicksight=chart-box redshift=database-marker
   athena_data_source_connectors=power-plug emr_cluster=hexagon-multiple emr_hdfs_cluster=database-settings
   glue_crawler=spider glue_data_catalog=book-open-variant data_lake=water search_documents=file-search
   redshift_compute_node=server redshift_storage_node=harddisk elasticsearch_service=brand:elasticsearch
   kinesis_analytics=chart-timeline-variant kinesis_firehose=fire-hydrant emr_engine=engine
   hdfs_cluster=hexagon-multiple-outline dense_compute_node=server dense_storage_node=harddisk`,
  // Application integration and messages
  `application_integration=puzzle api_gateway=api appflow=transit-connection-variant appsync=sync
   b2b_data_interchange=handshake eventbridge=transit-connection-horizontal express_workflows=fast-forward
   managed_workflows_for_apache_airflow=brand:apacheairflow mq=rabbit sns=bullhorn sqs=tray-full
   step_functions=sitemap api_gateway_endpoint=connection eventbridge_event=lightning-bolt
   eventbridge_event_bus=lan eventbridge_rule=filter-cog eventbridge_scheduler=calendar-clock mq_broker=swap-horizontal
   email_notification=email-alert http_notification=web+arrow-right-bold topic=message-bulleted message=message-text queue=tray-full
   topic_2=message-bulleted ses=email-fast swf=sitemap-outline decider=source-branch worker=account-hard-hat
   cloudsearch_sdf_metadata=file-search sqs_message=message-text sqs_queue=tray-full swf_decider=source-branch
   swf_worker=account-hard-hat sns_email_notification=email-alert sns_http_notification=web+arrow-right-bold
   sns_topic=message-bulleted`,
  // Virtual reality, costs and chains of blocks
  `ar_vr=virtual-reality sumerian=rotate-orbit cost_management=cash-multiple application_cost_profiler=account-cash
   budgets=calculator budgets_2=calculator cost_and_usage_report=file-chart cost_explorer=cash
   custom_billing_manager=receipt-text reserved_instance_reporting=calendar-check savings_plans=piggy-bank
   blockchain=link-variant managed_blockchain=vector-link quantum_ledger_database=notebook-check
   blockchain_resource=cube-outline+cube-outline+cube-outline`,
  // Business applications and customers
  `business_applications=briefcase alexa_for_business=speaker appfabric=grid chime=video chime_sdk=video-plus
   honeycode=beehive-outline pinpoint=target pinpoint_apis=crosshairs-gps simple_email_service=email-fast
   supply_chain=truck-delivery wickr=message-lock workdocs=file-document-edit workmail=email-open email=email
   pinpoint_journey=map-marker-path contact_center=headset connect=phone-in-talk customer_enablement=account-star
   activate=rocket-launch iq=head-lightbulb managed_services=cog-sync professional_services=account-tie
   repost=forum repost_private=forum-outline support=lifebuoy training_certification=school
   customer_engagement=account-heart`,
  // Computing and containers
  `compute=chip app_runner=run-fast auto_scaling=arrow-expand-all batch=layers-triple bottlerocket=rocket
   compute_optimizer=tune-variant ec2=server ec2_auto_scaling=server-plus ec2_image_builder=hammer-screwdriver
   elastic_beanstalk=sprout fargate=cube-send lambda=lambda lightsail=sail-boat local_zones=map-marker-radius
   nitro_enclaves=shield-lock outposts=home-city parallelcluster=hexagon-multiple
   serverless_application_repository=archive-search simspace_weaver=vector-square vmware_cloud_on_aws=cloud-outline
   wavelength=sine-wave lambda_function=lambda instance=cube-outline instances=cube-unfolded ami=disc
   db_on_instance=database spot_instance=currency-usd elastic_ip_address=ip elastic_ip=ip
   elastic_beanstalk_application=application-cog elastic_beanstalk_deployment=rocket-launch
   containers=ferry ecr=archive-arrow-down ecs=hexagon-slice-6 ecs_anywhere=hexagon-outline eks=kubernetes
   eks_anywhere=ship-wheel eks_distro=package-variant-closed red_hat_openshift_service=brand:redhatopenshift
   container=cube container_image=layers container_registry=bookshelf ecs_service=hexagon-multiple-outline
   ecs_task=clipboard-play kubernetes_pod=hexagon ec2_container_registry=archive-arrow-down
   ec2_container_service=ferry ec2_systems_manager=server-security beanstalk_application=application-cog
   beanstalk_deployment=rocket-launch`,
  // Databases
  `database=database aurora=weather-night database_migration_service=database-export documentdb=code-json
   dynamodb=table-large elasticache=lightning-bolt-circle keyspaces=key-chain memorydb=memory neptune=graph
   rds=database-cog rds_on_vmware=database-arrow-up timestream=timer-sand aurora_instance=moon-waning-crescent
   rds_instance=database rds_read_replica=database-eye rds_proxy=database-arrow-right dynamodb_table=table
   dynamodb_items=table-row dynamodb_attributes=table-column dynamodb_index=table-key dynamodb_stream=table-arrow-right
   dynamodb_accelerator=speedometer elasticache_node=memory elasticache_for_redis=brand:redis
   elasticache_for_memcached=cached cache_node=memory memcached=cached redis=brand:redis mysql_instance=brand:mysql
   postgresql_instance=brand:postgresql oracle_instance=alpha-o-circle sql_server_instance=microsoft`,
  // Tools for developers
  `developer_tools=tools application_composer=vector-combine cloud9=numeric-9-circle cloud_control_api=cloud-cog
   cloud_development_kit=cloud-braces cloudshell=console codeartifact=package-variant-closed codebuild=hammer-wrench
   codecatalyst=flask codecommit=source-commit codedeploy=rocket-launch codeguru=meditation codepipeline=pipe
   codestar=star-circle codewhisperer=creation command_line_interface=console-line corretto=coffee
   fault_injection_service=needle tools_and_sdks=toolbox xray=radioactive x_ray=radioactive
   code_commit=source-commit code_pipeline=pipe android=android cli=console-line
   toolkit_for_eclipse=brand:eclipseide aws_toolkit_for_eclipse=brand:eclipseide
   toolkit_for_visual_studio=microsoft-visual-studio aws_toolkit_for_visual_studio=microsoft-visual-studio
   tools_for_windows_powershell=powershell ios=apple java=language-java javascript=language-javascript net=dot-net
   node_js=nodejs nodejs=nodejs php=language-php python=language-python ruby=language-ruby xamarin=alpha-x-circle`,
  // Desktops, mobile applications and games
  `desktop_and_app_streaming=desktop-tower-monitor appstream_20=application-export appstream=application-export
   workspaces=monitor worklink=link-lock workspaces_family=monitor-multiple workspaces_thin_client=laptop
   workspaces_family_amazon_workspaces=monitor-account workspaces_family_amazon_workspaces_core=monitor-shimmer
   workspaces_workspaces_web=web mobile=cellphone amplify=triangle-outline device_farm=cellphone-cog
   location_service=map-marker location_service_geofence=map-marker-radius location_service_map=map
   location_service_place=map-marker location_service_routes=routes location_service_track=map-marker-path
   amplify_aws_amplify_studio=palette mobile_hub=cellphone-link aws_mobile_hub=cellphone-link
   mobile_analytics=cellphone-information games=controller gamelift=gamepad-variant gamelift_2=gamepad-variant
   gamesparks=flash gamekit=puzzle lumberyard=tree open_3d_engine_2=cube-scan`,
  // Things
  `internet_of_things=access-point-network iot=access-point-network freertos=clock-fast iot_1click=cursor-default-click
   iot_analytics=chart-scatter-plot iot_button=gesture-tap-button iot_core=hub iot_device_defender=shield-check
   iot_device_management=devices iot_events=lightning-bolt iot_expresslink=truck-fast iot_fleetwise=car-multiple
   greengrass=leaf iot_sitewise=factory iot_things_graph=graph-outline iot_twinmaker=content-duplicate
   iot_action=play-circle iot_actuator=electric-switch iot_certificate=certificate iot_device_gateway=router-wireless
   iot_hardware_board=developer-board iot_http_protocol=web iot_mqtt_protocol=brand:mqtt
   iot_over_the_air_update=cloud-upload iot_policy=file-certificate iot_rule=filter-cog iot_sensor=motion-sensor
   iot_shadow=box-shadow iot_simulator=test-tube iot_topic=message-bulleted thing=cube-outline bank=bank bicycle=bicycle
   car=car cart=cart coffee_pot=coffee-maker door_lock=lock-smart factory=factory house=home light_bulb=lightbulb
   medical_emergency=ambulance police_emergency=police-badge sensor=motion-sensor thermostat=thermostat
   travel=bag-suitcase utility=transmission-tower windfarm=wind-turbine`,
  // Learning machines
  `machine_learning=brain augmented_ai=account-voice bedrock=layers-triple comprehend=text-search
   comprehend_medical=medical-bag deep_learning_amis=disc deep_learning_containers=ferry deepcomposer=piano
   deeplens=camera-iris deepracer=racing-helmet forecast=chart-line fraud_detector=incognito healthlake=heart-pulse
   kendra=text-box-search lex=chat-processing lookout_for_equipment=binoculars lookout_for_vision=eye-check
   monitron=vibrate panorama=panorama personalize=account-heart polly=bird rekognition=face-recognition
   sagemaker=head-cog textract=text-recognition transcribe=microphone translate=translate
   rekognition_image=image-search rekognition_video=movie-search sagemaker_model=vector-polygon
   sagemaker_notebook=notebook sagemaker_training=dumbbell`,
  // Management
  `management_and_governance=clipboard-list appconfig=application-cog chatbot=robot cloudformation=file-tree
   cloudtrail=foot-print cloudwatch=gauge config=cog control_tower=airport health_dashboard=heart-pulse
   launch_wizard=auto-fix license_manager=license managed_grafana=brand:grafana
   managed_service_for_prometheus=brand:prometheus opsworks=wrench-cog organizations=family-tree proton=atom
   resilience_hub=umbrella service_catalog=book-open-variant systems_manager=cogs trusted_advisor=account-tie-voice
   well_architected_tool=pillar cloudformation_stack=layers cloudformation_template=file-document
   cloudformation_change_set=file-compare cloudwatch_alarm=alarm-light cloudwatch_logs=text-box-outline
   cloudwatch_rule=filter-cog organizations_account=account-box organizational_unit=sitemap parameter_store=tune-variant
   patch_manager=bandage run_command=console opsworks_apps=apps opsworks_layers=layers-triple
   opsworks_monitoring=chart-line opsworks_permissions=lock-check opsworks_resources=cube-outline
   opsworks_stack=cards`,
  // Media
  `media_services=movie-open elastic_transcoder=movie-cog elemental_mediaconnect=video-switch
   elemental_mediaconvert=file-video elemental_medialive=broadcast elemental_mediapackage=package-variant
   elemental_mediastore=filmstrip-box-multiple elemental_mediatailor=content-cut interactive_video_service=video-account
   nimble_studio=animation thinkbox_deadline=timer-outline`,
  // Moving
  `migration_and_transfer=folder-move application_discovery_service=compass application_migration_service=application-import
   datasync=folder-sync mainframe_modernization=server-plus migration_evaluator=scale migration_hub=hub
   migration_hub_2=hub server_migration_service=server-network snowball=snowflake snowball_edge=snowflake-variant
   snowcone=ice-cream snowmobile=truck transfer_family=transfer datasync_agent=robot-outline transfer_for_ftp=file-swap
   transfer_for_sftp=file-lock import_export=swap-vertical-bold
   database_migration_workflow_job=database-arrow-down`,
  // Networks
  `networking_and_content_delivery=lan app_mesh=hexagon-multiple-outline client_vpn=vpn cloud_map=map-search cloud_wan=wan
   cloudfront=earth direct_connect=ethernet-cable elastic_load_balancing=scale-balance global_accelerator=earth-arrow-right
   privatelink=link-lock route_53=sign-direction site_to_site_vpn=tunnel transit_gateway=transit-connection-variant
   verified_access=shield-account vpc=cloud-lock vpc_lattice=grid application_load_balancer=application-export
   classic_load_balancer=scale-balance gateway_load_balancer=set-split network_load_balancer=call-split
   customer_gateway=account-network edge_location=map-marker elastic_network_interface=network endpoint=connection
   flow_logs=text-box-outline hosted_zone=web-box internet_gateway=gate-open nat_gateway=swap-horizontal
   network_access_control_list=format-list-checks peering_connection=handshake route_table=table-network
   router=router-network vpn_connection=vpn vpn_gateway=gate download_distribution=download
   streaming_distribution=play-network`,
  // Quanta, robots and satellites
  `quantum_technologies=atom braket=code-brackets quantum_processor=chip quantum_circuit=gate-xor
   quantum_simulator=test-tube robotics=robot-industrial robomaker=robot simulation=cube-scan
   fleet_management=robot-industrial-outline development_environment=application-brackets cloud_extension_ros=cloud-plus
   satellite=satellite-variant ground_station=satellite-uplink serverless=lambda`,
  // Security
  `security_identity_and_compliance=shield artifact=file-certificate audit_manager=clipboard-check
   certificate_manager=certificate cloudhsm=safe cognito=account-circle detective=account-search directory_service=folder-account
   cloud_directory=file-tree firewall_manager=wall guardduty=shield-search iam_identity_center=account-key
   identity_and_access_management=badge-account iam=account-key inspector=magnify-scan key_management_service=key
   macie=eye-lock network_firewall=wall-fire resource_access_manager=share-variant secrets_manager=lock-question
   security_hub=shield-star security_lake=shield-sync shield=shield-half-full signer=draw verified_permissions=check-decagram
   waf=fire role=hard-hat permissions=lock-check temporary_security_credential=timer-lock
   long_term_security_credential=card-account-details mfa_token=cellphone-key data_encryption_key=key-variant
   encrypted_data=database-lock certificate=certificate-outline filtering_rule=filter access_analyzer=account-eye`,
  // Storage
  `storage=nas backup=backup-restore ebs=harddisk efs=folder-network elastic_disaster_recovery=lifebuoy
   file_cache=file-clock fsx=folder-star fsx_for_lustre=folder-star-multiple fsx_for_netapp_ontap=brand:netapp
   fsx_for_openzfs=folder-open fsx_for_windows_file_server=microsoft-windows s3=bucket s3_glacier=image-filter-hdr glacier=image-filter-hdr
   s3_on_outposts=bucket-outline storage_gateway=gate bucket=bucket bucket_with_objects=basket-fill object=shape
   storage_volume=harddisk multiple_volumes=harddisk-plus snapshot=camera file_system=folder-network archive=archive vault=safe
   file_gateway=file-swap tape_gateway=cassette volume_gateway=database-sync cached_volume=cached
   virtual_tape_library=bookshelf`,
  // Work for people
  `mechanical_turk=account-cog human_intelligence_tasks_hit=head-question requester=account-question
   assignment_task=clipboard-text mechanical_turk_assignment_task=clipboard-text
   mechanical_turk_human_intelligence_tasks=head-question mechanical_turk_requester=account-question
   mechanical_turk_workers=account-group`,
];

/**
 * Turns the groups above into one table. The groups and their line breaks only help the reader:
 * joined with a blank and cut at any run of white space, they become one list of pairs. The blank
 * in `join` matters, as without it the last pair of a group would merge with the first of the
 * next. White space before the first pair or after the last would leave an empty piece, which
 * fails below. If a name occurs twice, the later pair replaces the earlier one without a word, so
 * look through the other groups before adding a name.
 */
export const awsIcons: ReadonlyMap<string, string> = new Map(
  areas
    .join(' ')
    .split(/\s+/)
    .map(pair => {
      // The name stands before the "=", the icon after it: "redis=brand:redis" gives "redis" and
      // "brand:redis", the colon being part of the icon. Neither side may contain a blank or
      // another "=", since a blank starts a new pair and anything after a second "=" is dropped. A
      // piece without "=" leaves `icon` undefined, and the next line throws, so a slip in the
      // table shows as soon as the module loads.
      const [name, icon] = pair.split('=');
      // A `Figure` wants several icons separated by blanks, but in the table a blank ends the
      // pair, so "+" takes its place there. "http_notification=web+arrow-right-bold" thus gives
      // "web arrow-right-bold". It has to be `replaceAll`: `blockchain_resource` joins three
      // icons, and replacing just the first "+" would leave "cube-outline+cube-outline" as the
      // name of one icon. Names with a single icon pass unchanged.
      return [name, icon.replaceAll('+', ' ')];
    }),
);
